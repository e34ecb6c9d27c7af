namespace Fenwaith.Game;

/// <summary>A force field that flashes around a vehicle when it's hit, unless it's badly damaged.</summary>
public sealed class ForceFieldFlash(VehicleController vehicle, HitPoints hitPoints)
{
    private const float MinHealthFraction = 0.4f;

    /// <summary>
    /// Shortest time between two flashes, in seconds. More than three flashes per second can trigger seizures, and hits cause flashes of
    /// their own.
    /// </summary>
    private const double SecondsBetweenFlashes = 0.5;

    private double _lastFlashTime = double.NegativeInfinity;

    public Node? Effect { get; set; }
    public float FlashSeconds { get; set; } = 0.3f;

    public void Play()
    {
        if (!vehicle.Node.IsOn || Effect == null || hitPoints.Fraction <= MinHealthFraction) return;
        if (Clock.Now < _lastFlashTime + SecondsBetweenFlashes) return;
        _lastFlashTime = Clock.Now;
        SceneNodeUtils.Activate(Effect);
        vehicle.RunAfter(FlashSeconds, () => SceneNodeUtils.DeActivate(Effect));
    }
}
