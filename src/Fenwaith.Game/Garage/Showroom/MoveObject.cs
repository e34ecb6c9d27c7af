namespace Fenwaith.Game;

/// <summary>Moves a node at constant speed to another local position.</summary>
public sealed class MoveObject : Component
{
    public required Node objectToMove { get; init; }

    /// <summary>Duration of the movement in seconds. If it's 0, the node moves immediately.</summary>
    public float moveTime { get; set; } = 1;

    private Vector3 _target;
    private float _secondsLeft;

    public bool move { get; private set; }

    /// <summary>Starts to move the node, unless it's already moving.</summary>
    public void MoveObjectTo(Vector3 to)
    {
        if (move) return;
        move = true;
        _target = to;
        _secondsLeft = moveTime;
    }

    public void MoveObjectFromTo(Vector3 from, Vector3 to)
    {
        if (move) return;
        objectToMove.LocalPosition = from;
        MoveObjectTo(to);
    }

    public override void Frame()
    {
        if (!move) return;
        var share = _secondsLeft > Clock.Delta ? Clock.Delta / _secondsLeft : 1;
        objectToMove.LocalPosition = Vector3.Lerp(objectToMove.LocalPosition, _target, share);
        _secondsLeft -= Clock.Delta;
        move = share < 1;
    }
}
