namespace Fenwaith.Game;

/// <summary>
/// The health of a vehicle: its hit points, and the effects of losing them. These are smoke, a flash of the force field and, for the
/// player's own vehicle, the announcer.
/// </summary>
public sealed class VehicleHealth
{
    private readonly VehicleOwner _owner;
    private readonly HitPoints _hitPoints = new();

    public VehicleHealth(Component vehicle, VehicleOwner owner)
    {
        _owner = owner;
        Announcer = new(_hitPoints);
        ForceField = new(vehicle, _hitPoints);
    }

    public DamageAnnouncer Announcer { get; }
    public ForceFieldFlash ForceField { get; }
    public Node? Smoke { get; set; }

    public bool IsDestroyed => _hitPoints.AreUsedUp;
    public int Current => _hitPoints.Current;
    public int Maximum => _hitPoints.Maximum;
    public float Fraction => _hitPoints.Fraction;

    /// <summary>Sets the maximum hit points, and refills the current ones.</summary>
    public void Refill(int maximum)
    {
        _hitPoints.Maximum = maximum;
        _hitPoints.Set(maximum);
        Smoke?.IsOn = false;
    }

    /// <summary>Sets the hit points that a hit has left, and shows the player how serious it was.</summary>
    public void SetAfterHit(int hitPoints)
    {
        _hitPoints.Set(hitPoints);
        if (_owner.IsMine) Announcer.AnnounceHit();
        Smoke?.IsOn = _hitPoints.AreCritical;
    }

    /// <summary>Subtracts the damage of fire, magma or a mine. The vehicle then smokes earlier than after hits.</summary>
    public void TakeHazardDamage(int damage)
    {
        _hitPoints.Set(_hitPoints.Current - damage);
        if (_owner.IsMine) Announcer.WarnOfLowHealth();
        Smoke?.IsOn = _hitPoints.AreLow;
    }
}

/// <summary>A force field that flashes around a vehicle when it's hit, unless it's badly damaged.</summary>
public sealed class ForceFieldFlash(Component vehicle, HitPoints hitPoints)
{
    private const float BadlyDamagedFraction = 0.4f;
    private const double SecondsBetweenFlashes = 0.5; // more than three flashes per second can trigger seizures

    private double _lastFlashTime = double.NegativeInfinity;

    public Node? Effect { get; set; }
    public float FlashSeconds { get; set; } = 0.3f;

    public void Play()
    {
        if (!vehicle.Node.IsOn || Effect == null || hitPoints.Fraction <= BadlyDamagedFraction) return;
        if (Clock.Now < _lastFlashTime + SecondsBetweenFlashes) return;
        _lastFlashTime = Clock.Now;
        SceneNodeUtils.Activate(Effect);
        vehicle.RunAfter(FlashSeconds, () => SceneNodeUtils.DeActivate(Effect));
    }
}

/// <summary>How many hit points a vehicle has left.</summary>
public sealed class HitPoints
{
    private const float LowFraction = 0.6f, CriticalFraction = 0.3f;

    public int Maximum { get; set; } // changing the maximum doesn't change the current hit points
    public int Current { get; private set; }
    public bool AreUsedUp => Current < 1;

    // Both are false for a destroyed vehicle.
    public bool AreLow => !AreUsedUp && Fraction <= LowFraction;
    public bool AreCritical => !AreUsedUp && Fraction <= CriticalFraction;

    public float Fraction => Maximum > 0 ? (float)Current / Maximum : 0;

    public void Set(int hitPoints) => Current = Math.Clamp(hitPoints, 0, Math.Max(Maximum, 0));
}
