namespace Fenwaith.Game;

/// <summary>
/// A burning vehicle. All players see the fire, but only the machine that simulates the vehicle applies the damage and puts it out.
/// </summary>
public sealed class VehicleFire : Component
{
    private const float Seconds = 5, SecondsWithoutNews = 2, SecondsBetweenBurns = 0.25f, SecondsOfPuttingOut = 2;

    /// <summary>Share of all hit points that the first damage tick takes. The last ones take almost nothing.</summary>
    private const float FirstBurn = 0.02f;

    /// <summary>Number of damage ticks after which a fire-resistant vehicle puts the fire out.</summary>
    private const int BurnsOfResisting = 2;

    private readonly VehicleController _vehicle;
    private double _nextBurn;
    private int _burns;

    public VehicleFire(VehicleController vehicle)
    {
        _vehicle = vehicle;
        IsEnabled = false;
    }

    /// <summary>The component is only enabled while the vehicle burns.</summary>
    public bool IsBurning => IsEnabled;

    /// <summary>When the fire started. Kept until the room reports the end of the fire, which a lost connection can delay.</summary>
    public double? Since { get; private set; }
    public Node? Flames { get; set; }

    /// <summary>Effect and sound of a fire-resistant vehicle putting the fire out.</summary>
    public Node? PuttingOut { get; set; }

    /// <param name="since">When the fire started, if the vehicle was already burning. Null if it starts now.</param>
    public void Start(double? since)
    {
        if (IsBurning) return;
        IsEnabled = true;
        Since = since ?? Clock.Now;
        Flames?.IsOn = true;
    }

    public void Stop()
    {
        GoOut();
        Since = null;
    }

    private void GoOut()
    {
        if (!IsBurning) return;
        IsEnabled = false;
        _nextBurn = 0;
        _burns = 0;
        Flames?.IsOn = false;
        if (PuttingOut is not { } effect || !_vehicle.FlamabilityResist) return;
        effect.IsOn = !_vehicle.IsCulled;
        After(SecondsOfPuttingOut, () => effect.IsOn = false);
    }

    public override void Frame()
    {
        var (now, end) = (Clock.Now, (Since ?? 0) + Seconds);
        if (!_vehicle.IsLocal)
        {
            if (now >= end + SecondsWithoutNews) GoOut(); // the client that should have put it out has left
            return;
        }
        if (_vehicle.IsDestroyed || now >= end || (_vehicle.FlamabilityResist && _burns >= BurnsOfResisting))
        {
            GoOut();
            GameManager.Instance?.StopBurning(_vehicle); // also for a wreck, or it would keep burning for the other players
            return;
        }
        if (now < _nextBurn) return;
        _nextBurn = Clock.Next(_nextBurn, SecondsBetweenBurns);
        _burns++;
        GameManager.Instance?.TankBurning(_vehicle, (int)((end - now) / Seconds * FirstBurn * _vehicle.MaxHP));
    }
}
