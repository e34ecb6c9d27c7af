namespace Fenwaith.Game;

/// <summary>Rolls the camera back and forth after a hit, until it's level again. The player's aim doesn't change.</summary>
internal sealed class CameraShake
{
    private const float Seconds = 0.45f, Degrees = 1.6f, SwingsPerSecond = 5;

    private double _startTime = double.NegativeInfinity;

    public void Start() => _startTime = Clock.Now;

    /// <summary>Rolls the camera, which has to be level before.</summary>
    public void Apply(Node camera)
    {
        var elapsed = (float)(Clock.Now - _startTime);
        if (elapsed >= Seconds) return;
        var degrees = Degrees * (1 - elapsed / Seconds) * MathF.Sin(elapsed * SwingsPerSecond * MathF.Tau);
        camera.LocalRotation *= Rotations.FromAngles(new(0, 0, degrees));
    }
}
