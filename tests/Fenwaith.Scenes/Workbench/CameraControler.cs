namespace Fenwaith.Tests;

/// <summary>Keeps a camera behind an object, and above the ground.</summary>
public sealed class CameraControler : Component
{
    private const float minCameraDistanceDown = 0.4f, ProbeRadius = 0.1f, ProbeLength = 0.8f;

    private static readonly int _ground = 1 << Layers.GetNumber("Terrain");

    private float cameraDistancY, cameraDistancZ, rotationX, rotationY;

    /// <summary>The camera's parent node, which follows the object.</summary>
    public required Node mainCameraJoint { get; init; }
    public required Camera Camera { get; init; }

    public override void Created() => (cameraDistancY, cameraDistancZ) = (Camera.Node.LocalPosition.Y, Camera.Node.LocalPosition.Z);

    /// <summary>Rotates the camera relative to the object, in degrees.</summary>
    public void SetRotation(float x, float y) => (rotationX, rotationY) = (x, y);

    public void SetZoom(float fieldOfView) => Camera.FieldOfView = fieldOfView;

    public void SetPosition(Node target)
    {
        mainCameraJoint.Place(target.Position, Rotations.FromAngles(target.Angles + new Vector3(rotationX, rotationY, 0)));
        var eye = Camera.Node;
        var isUnderGround = Rays.SphereCast(eye.Position, ProbeRadius, Vector3.UnitY, ProbeLength, _ground, out var above);
        if (isUnderGround) Log.Info($"{above.Collider.Node.Name} {above.Distance}");
        var step = StepUp(eye);
        if (step != 0) eye.LocalPosition = new(0, eye.LocalPosition.Y + step, cameraDistancZ);
    }

    /// <summary>Returns how far to raise the camera if it is too close to the ground, or how far to lower it again otherwise.</summary>
    private float StepUp(Node eye)
    {
        if (Rays.SphereCast(eye.Position, ProbeRadius, -Vector3.UnitY, ProbeLength, _ground, out var below))
            return below.Distance < minCameraDistanceDown ? minCameraDistanceDown : 0;
        return eye.LocalPosition.Y > cameraDistancY ? -minCameraDistanceDown : 0;
    }
}
