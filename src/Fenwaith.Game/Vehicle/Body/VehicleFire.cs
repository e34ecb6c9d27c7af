namespace Fenwaith.Game;

/// <summary>The fire on a vehicle. All players see it, but only the machine that simulates the vehicle applies the damage.</summary>
public sealed class VehicleFire : Component
{
    private const float BurnSeconds = 5, TickIntervalSeconds = 0.25f;
    private const float OwnerTimeoutSeconds = 2; // after that, the machine that should have ended the fire must have left
    private const float ExtinguishEffectSeconds = 2;
    private const float FirstTickDamageFraction = 0.02f; // of the full hit points; later ticks take less and less
    private const int TicksUntilExtinguished = 2; // by a fire-resistant vehicle

    private readonly VehicleOwner _owner;
    private readonly VehicleHealth _health;
    private readonly VehicleStats _stats;
    private readonly VehicleVisibility _visibility;
    private double _nextTickTime;
    private int _tickCount;

    public VehicleFire(VehicleOwner owner, VehicleHealth health, VehicleStats stats, VehicleVisibility visibility)
    {
        (_owner, _health, _stats, _visibility) = (owner, health, stats, visibility);
        IsEnabled = false;
    }

    /// <summary>Raised on the machine that simulates the vehicle, with the damage of each tick.</summary>
    public event Action<int>? DamageDue;

    /// <summary>Raised on the machine that simulates the vehicle, when the fire ends.</summary>
    public event Action? Ended;

    /// <summary>Whether the vehicle is burning. The component is only enabled while it is.</summary>
    public bool IsBurning => IsEnabled;

    /// <summary>When the fire started. Kept until the server reports its end, which a lost connection can delay.</summary>
    public double? StartTime { get; private set; }
    public Node? Flames { get; set; }

    /// <summary>Effect and sound of a fire-resistant vehicle putting the fire out.</summary>
    public Node? ExtinguishEffect { get; set; }

    /// <param name="startTime">Time at which the fire started, if the vehicle was already burning. Null if it starts now.</param>
    public void Start(double? startTime = null)
    {
        if (IsBurning) return;
        IsEnabled = true;
        StartTime = startTime ?? Clock.Now;
        Flames?.IsOn = true;
    }

    /// <summary>Called when the server reports the end of the fire.</summary>
    public void OnEndReported()
    {
        PutOut();
        StartTime = null;
    }

    public override void OnFrame()
    {
        if (StartTime is not { } startTime) return;
        var secondsLeft = startTime + BurnSeconds - Clock.Now;
        if (_owner.IsLocal) Burn(secondsLeft);
        else if (secondsLeft <= -OwnerTimeoutSeconds) PutOut();
    }

    /// <summary>Damages a vehicle that this machine simulates, and ends the fire.</summary>
    private void Burn(double secondsLeft)
    {
        var isExtinguished = _stats.IsFireResistant && _tickCount >= TicksUntilExtinguished;
        if (_health.IsDestroyed || secondsLeft <= 0 || isExtinguished)
        {
            PutOut();
            Ended?.Invoke(); // for wrecks too, because they would otherwise keep burning for the other players
            return;
        }
        if (Clock.Now < _nextTickTime) return;
        _nextTickTime = Clock.GetNextDueTime(_nextTickTime, TickIntervalSeconds);
        _tickCount++;
        var damage = (int)(secondsLeft / BurnSeconds * FirstTickDamageFraction * _health.Maximum);
        DamageDue?.Invoke(damage);
    }

    private void PutOut()
    {
        if (!IsBurning) return;
        IsEnabled = false;
        _nextTickTime = 0;
        _tickCount = 0;
        Flames?.IsOn = false;
        if (ExtinguishEffect is not { } effect || !_stats.IsFireResistant) return;
        effect.IsOn = !_visibility.IsHidden;
        RunAfter(ExtinguishEffectSeconds, () => effect.IsOn = false);
    }
}
