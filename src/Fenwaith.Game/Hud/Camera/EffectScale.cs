namespace Fenwaith.Game;

/// <summary>Draws effects close to the camera smaller, because large flashes can trigger seizures.</summary>
public static class EffectScale
{
    private const float MinViewHeightForShots = 4.5f, MinViewHeightForHits = 10; // in metres. Below it, effects shrink

    public static float GetForShot(Vector3 position) => Get(position, MinViewHeightForShots);
    public static float GetForHit(Vector3 position) => Get(position, MinViewHeightForHits);

    private static float Get(Vector3 position, float minViewHeight)
    {
        if (Registry<GameManager>.NewestComponent?.View.Camera?.Lens.Camera is not { } camera) return 1;
        var distance = Vector3.Distance(position, camera.Node.Position);
        var halfScreenHeight = distance * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        return Math.Min(halfScreenHeight / minViewHeight, 1);
    }
}
