"""Which solid covers which: the one that a plane parts from the other, and that lies on the viewer's side of it."""
SLACK = 0.6  # solids that touch may overlap by so much


def sorted_by_place(drawings):
    """The farthest first. Where no plane parts two of them, they stay as they are."""
    spaces = [_space(drawing) for drawing in drawings]
    behind = [{j for j, other in enumerate(spaces) if j != i and _covers(space, other)}
              for i, space in enumerate(spaces)]
    order, waiting = [], list(range(len(drawings)))
    while waiting:
        chosen = next((i for i in waiting if not behind[i] & set(waiting)), waiting[0])
        waiting.remove(chosen)
        order.append(drawings[chosen])
    return order


def _space(drawing):
    return [(min(values), max(values)) for values in zip(*drawing.space)] or [(0, 0)] * 3


def _covers(near, far):
    """A ray to the viewer grows in x, y and z at once, so it leaves `far` before it meets `near`."""
    in_front = any(near[i][0] >= far[i][1] - SLACK for i in range(3))
    return in_front and not any(far[i][0] >= near[i][1] - SLACK for i in range(3))
