import { Component } from '../Component';

/** Text drawn from a distance field. */
export class SDFLabel extends Component {
  string = '';
}
