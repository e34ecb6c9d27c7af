namespace Fenwaith.Game;

// A vehicle that lies on its side or roof rolls back onto its wheels, and one that was pushed into the ground comes out again.
public partial class VehicleController
{
    /// <summary>Heights of its up axis: below the first one it has fallen over, above the second one it stands again.</summary>
    private const float Fallen = 0.72f, Standing = 0.8f;
    private const float SecondsOfPatience = 1.5f;

    /// <summary>Radians a second, and how quickly it gets there.</summary>
    private const float RollingSpeed = 1.8f, RollingPush = 30;

    /// <summary>Metres. No way leads below the land, so who is that deep was pushed through it.</summary>
    private const float Sunken = 1, Freed = 0.5f;

    private float _secondsFallen;

    private void RightItself(float seconds)
    {
        if (rigidbody is not { IsKinematic: false } body || IsDestroyed) return;
        ComeUp(body);
        var up = Node.Up;
        _secondsFallen = up.Y < Fallen || (_secondsFallen > SecondsOfPatience && up.Y < Standing) ? _secondsFallen + seconds : 0;
        if (_secondsFallen <= SecondsOfPatience) return;
        var axis = Vector3.Cross(up, Vector3.UnitY);
        axis = axis.LengthSquared() < 0.01f ? Node.Forward : Vector3.Normalize(axis); // on the roof both ways are equal
        body.Spin += axis * Math.Clamp(RollingSpeed - Vector3.Dot(body.Spin, axis), 0, RollingPush * seconds);
    }

    private void ComeUp(Body body)
    {
        if (Terrain.Active is not { } land) return;
        var depth = land.HeightAt(Node.Position) - Node.Position.Y;
        if (depth < Sunken) return;
        Node.Position += new Vector3(0, depth + Freed, 0);
        body.Velocity = default;
    }
}
