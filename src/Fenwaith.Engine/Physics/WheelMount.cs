namespace Fenwaith.Engine;

/// <summary>Attaches a wheel to the nearest body above it.</summary>
internal sealed class WheelMount(Wheel wheel)
{
    private Pose _poseOnBody;

    public Body? Body { get; private set; } // the body that the wheel is attached to, or null if there is none
    public Vector3 LocalPosition { get; private set; }
    public float Yaw { get; private set; } // direction of the unsteered wheel relative to the body, in degrees

    /// <summary>Call this when the wheel has moved, or may belong to another body.</summary>
    public void Update()
    {
        var body = Engine.Body.FindOwner(wheel);
        if (body != Body)
        {
            Detach();
            Body = body;
            body?.Wheels.Add(wheel);
            body?.UpdateForColliders();
        }
        if (body == null) return;
        var pose = Pose.RelativeTo(body, wheel.Node, wheel.Centre);
        if (pose == _poseOnBody) return; // the wheel has only moved together with its body
        _poseOnBody = pose;
        var forward = Vector3.Transform(Vector3.UnitZ, pose.Rotation);
        LocalPosition = pose.Position / body.Node.WorldScale;
        Yaw = MathF.Atan2(forward.X, forward.Z) * (180 / MathF.PI);
    }

    public void Detach()
    {
        Body?.Wheels.Remove(wheel);
        Body = null;
    }
}
