namespace Fenwaith.Engine;

// A body that the game itself moves in steps would stand in one frame and leap in the next. So it is drawn between the last two steps;
// the game never sees it there, and goes on with where it is.
public sealed partial class Body
{
    /// <summary>Metres in one step: it has jumped, and was nowhere between.</summary>
    private const float Jump = 3;

    /// <summary>Its pose before and after the last step, and the one in which it is drawn.</summary>
    private (Vector3 Position, Quaternion Rotation) _stepFrom, _stepTo;
    private (Vector3 Position, Quaternion Rotation)? _drawn;
    private bool _movesInSteps;

    private (Vector3 Position, Quaternion Rotation) Pose
    {
        get => (Node.LocalPosition, Node.LocalRotation);
        set
        {
            (Node.LocalPosition, Node.LocalRotation) = value;
            _ = Node.Position; // a node tells of its next change only after it was read
        }
    }

    internal void BeginStep()
    {
        _stepFrom = Pose;
        _movesInSteps = _stepFrom == _stepTo; // else frames move it
    }

    internal void EndStep() => _stepTo = Pose;

    internal void PlaceForPicture(float share)
    {
        if (!_movesInSteps || _stepFrom == _stepTo || Pose != _stepTo) return;
        if (Vector3.Distance(_stepFrom.Position, _stepTo.Position) > Jump) return;
        Pose = (Vector3.Lerp(_stepFrom.Position, _stepTo.Position, share), Quaternion.Slerp(_stepFrom.Rotation, _stepTo.Rotation, share));
        _drawn = Pose;
    }

    internal void PutBack()
    {
        if (_drawn is { } drawn && Pose == drawn) Pose = _stepTo;
        _drawn = null;
    }
}
