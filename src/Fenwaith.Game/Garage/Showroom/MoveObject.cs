namespace Fenwaith.Game;

/// <summary>Moves a node at constant speed to another local position.</summary>
public sealed class MoveObject : Component
{
    public required Node objectToMove { get; init; }

    /// <summary>Duration of the movement in seconds. If it's 0, the node moves immediately.</summary>
    public float moveTime { get; set; } = 1;

    private Vector3 _target;
    private float _remainingSeconds;

    public bool move { get; private set; }

    /// <summary>Starts to move the node, unless it's already moving.</summary>
    public void MoveObjectTo(Vector3 targetPosition)
    {
        if (move) return;
        move = true;
        _target = targetPosition;
        _remainingSeconds = moveTime;
    }

    public void MoveObjectFromTo(Vector3 startPosition, Vector3 targetPosition)
    {
        if (move) return;
        objectToMove.LocalPosition = startPosition;
        MoveObjectTo(targetPosition);
    }

    public override void OnFrame()
    {
        if (!move) return;
        var fraction = _remainingSeconds > Clock.Delta ? Clock.Delta / _remainingSeconds : 1;
        objectToMove.LocalPosition = Vector3.Lerp(objectToMove.LocalPosition, _target, fraction);
        _remainingSeconds -= Clock.Delta;
        move = fraction < 1;
    }
}
