namespace Fenwaith.Game;

/// <summary>Moves the player's reticle on the screen to the point at which the barrel of the gun points.</summary>
public sealed class ReticleMover(AimRays rays)
{
    // How quickly the reticle moves, normally and while aim assist turns the camera. Higher is faster.
    private const float Speed = 10, AssistedSpeed = 1000;
    private const float SnapDistance = 14; // pixels from the centre of the crosshair within which the reticle snaps to it
    private const float OpenDistance = 10; // the reticle opens if it has to move farther sideways than this, in pixels

    private static readonly Color _debugLineColor = 0x3F7DEB;

    public void Update(Reticle reticle, Node barrel, Camera camera, Vector3 crosshairPosition, float seconds, bool isAssisted)
    {
        if (!Rays.Raycast(barrel.Position, barrel.Forward, AimRays.MaxDistance, rays.LayerMask, out var hit)) return;
        if (DebugOptions.ShowsRays) DebugLine.Draw(barrel.Position, hit.Point, _debugLineColor);
        var (oldPosition, newPosition) = (ToVector2(reticle.Node.Position), ToVector2(camera.ToScreen(hit.Point)));
        if (Vector2.Distance(newPosition, ToVector2(crosshairPosition)) <= SnapDistance)
            newPosition = ToVector2(crosshairPosition);
        var speed = isAssisted ? AssistedSpeed : Speed;
        reticle.Node.Position = new(Vector2.Lerp(oldPosition, newPosition, Smoothing.GetFactor(speed, seconds)), 0);
        reticle.Spread.IsGunTurning = MathF.Abs(oldPosition.X - newPosition.X) > OpenDistance;
    }

    private static Vector2 ToVector2(Vector3 screenPoint) => new(screenPoint.X, screenPoint.Y);
}
