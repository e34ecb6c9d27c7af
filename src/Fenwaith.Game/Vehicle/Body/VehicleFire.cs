namespace Fenwaith.Game;

/// <summary>A vehicle on fire. Everybody sees it; only the machine that simulates the vehicle lets it do harm and puts it out.</summary>
public sealed class VehicleFire : Component
{
    private const float Seconds = 5, SecondsWithoutNews = 2, SecondsBetweenBurns = 0.25f, SecondsOfPuttingOut = 2;

    /// <summary>Share of all hit points that the first burn takes; the last ones take next to nothing.</summary>
    private const float FirstBurn = 0.02f;

    /// <summary>So many burns a vehicle takes that resists fire.</summary>
    private const int BurnsOfResisting = 2;

    private readonly VehicleController _vehicle;
    private double _nextBurn;
    private int _burns;

    public VehicleFire(VehicleController vehicle)
    {
        _vehicle = vehicle;
        IsEnabled = false;
    }

    /// <summary>It has work only while it burns.</summary>
    public bool IsBurning => IsEnabled;

    /// <summary>When the fire broke out. It is known until the room says that it is out: a lost line may keep that back.</summary>
    public double? Since { get; private set; }
    public Node? Flames { get; set; }

    /// <summary>Heard and seen when a vehicle that resists fire puts it out.</summary>
    public Node? PuttingOut { get; set; }

    /// <param name="since">Of a fire that was there before; otherwise it breaks out now.</param>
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
            if (now >= end + SecondsWithoutNews) GoOut(); // whoever should put it out has left
            return;
        }
        if (_vehicle.IsDestroyed || now >= end || (_vehicle.FlamabilityResist && _burns >= BurnsOfResisting))
        {
            GoOut();
            GameManager.Instance?.StopBurning(_vehicle); // also of a wreck, or it would burn on for the others
            return;
        }
        if (now < _nextBurn) return;
        _nextBurn = Clock.Next(_nextBurn, SecondsBetweenBurns);
        _burns++;
        GameManager.Instance?.TankBurning(_vehicle, (int)((end - now) / Seconds * FirstBurn * _vehicle.MaxHP));
    }
}
