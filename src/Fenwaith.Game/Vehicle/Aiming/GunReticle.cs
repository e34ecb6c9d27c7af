namespace Fenwaith.Game;

/// <summary>Moves the reticle on the screen to the point that the barrel of the player's gun points at.</summary>
public sealed class GunReticle(AimRays rays)
{
    /// <summary>How quickly the reticle moves. Higher is faster.</summary>
    private const float Speed = 10;

    /// <summary>How quickly the reticle moves while aim assist turns the camera.</summary>
    private const float AssistedSpeed = 1000;

    /// <summary>Distance from the centre of the crosshair within which the reticle snaps to the centre, in pixels.</summary>
    private const float SnapDistance = 14;

    /// <summary>The reticle opens if it has to move farther sideways than this, in pixels.</summary>
    private const float OpenDistance = 10;

    private static readonly Color _debugLineColor = 0x3F7DEB;

    /// <param name="crosshairPosition">The centre of the crosshair, in pixels.</param>
    /// <param name="isAssisted">Whether aim assist turns the camera.</param>
    public void Update(GunSightIndicator reticle, Node barrel, Camera camera, Vector3 crosshairPosition, float seconds, bool isAssisted)
    {
        if (!Rays.Raycast(barrel.Position, barrel.Forward, AimRays.MaxDistance, rays.LayerMask, out var hit)) return;
        if (DebugOptions.ShowsRays) DebugLine.Draw(barrel.Position, hit.Point, _debugLineColor);
        var (oldPosition, newPosition) = (ToVector2(reticle.Node.Position), ToVector2(camera.ToScreen(hit.Point)));
        if (Vector2.Distance(newPosition, ToVector2(crosshairPosition)) <= SnapDistance) newPosition = ToVector2(crosshairPosition);
        var speed = isAssisted ? AssistedSpeed : Speed;
        reticle.Node.Position = new(Vector2.Lerp(oldPosition, newPosition, Smoothing.GetFactor(speed, seconds)), 0);
        reticle.Spread.IsGunTurning = MathF.Abs(oldPosition.X - newPosition.X) > OpenDistance;
    }

    private static Vector2 ToVector2(Vector3 screenPoint) => new(screenPoint.X, screenPoint.Y);
}
