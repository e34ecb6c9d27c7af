namespace Fenwaith.Game;

/// <summary>A loose part of a wreck.</summary>
internal sealed class WreckPart
{
    private Vector3 _position;
    private Quaternion _rotation;
    private double _lastCheckTime;

    public WreckPart(Collider collider)
    {
        Collider = collider;
        RecordPose();
    }

    public Collider Collider { get; }

    /// <summary>Checks whether the part has moved since the last check. The first check compares it with where it was created.</summary>
    /// <returns>Whether the part lies still. False until the next check is due.</returns>
    public bool CheckRest(double intervalSeconds, float maxMetres, float maxDegrees)
    {
        if (Clock.Now < _lastCheckTime + intervalSeconds) return false;
        var isResting = IsResting(maxMetres, maxDegrees);
        RecordPose();
        return isResting;
    }

    /// <summary>Removes the part from the physics simulation. It stays visible.</summary>
    public void Freeze()
    {
        Collider.IsEnabled = false;
        if (Collider.Body is not { } body) return;
        body.IsKinematic = true;
        body.HasGravity = false;
    }

    private bool IsResting(float maxMetres, float maxDegrees)
    {
        var node = Collider.Node;
        return Vector3.Distance(node.Position, _position) <= maxMetres
            && Rotations.DegreesBetween(node.Forward, Vector3.Transform(Vector3.UnitZ, _rotation)) <= maxDegrees
            && Rotations.DegreesBetween(node.Up, Vector3.Transform(Vector3.UnitY, _rotation)) <= maxDegrees;
    }

    private void RecordPose()
    {
        _position = Collider.Node.Position;
        _rotation = Collider.Node.Rotation;
        _lastCheckTime = Clock.Now;
    }
}
