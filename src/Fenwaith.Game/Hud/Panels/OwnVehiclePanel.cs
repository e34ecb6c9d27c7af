namespace Fenwaith.Game;

/// <summary>Panel that shows the name, speed and hit points of the player's vehicle, and warnings about its state.</summary>
public sealed class OwnVehiclePanel : Component
{
    private const float LowHealth = 0.3f, MediumHealth = 0.6f;

    /// <summary>
    /// A vehicle has to move for this many seconds before its speed is shown. A robot that turns against an obstacle starts and stops ten
    /// times a second.
    /// </summary>
    private const float MinMovingSeconds = 0.15f;

    private VehicleController? _vehicle;
    private int _speed = -1, _health = -1;
    private double _stoodAt;

    public required Label Name { get; init; }
    public required TierView Tier { get; init; }
    public required Label Speed { get; init; }
    public required Label Health { get; init; }
    public required HitPointBar HealthBar { get; init; }

    public required Color FullColor { get; init; }
    public required Color MediumColor { get; init; }
    public required Color LowColor { get; init; }

    public Node? BurningIcon { get; init; }
    public Node? LavaIcon { get; init; }
    public Node? ShieldIcon { get; init; }

    /// <summary>Red shade at the edges of the screen, which is shown when few hit points are left.</summary>
    public Node? LowHealthVignette { get; init; }

    public override void Created() => ShowWarnings();

    public void Hide()
    {
        Node.IsOn = false;
        LowHealthVignette?.IsOn = false;
    }

    public void Setup(VehicleController vehicle)
    {
        _vehicle = vehicle;
        _health = _speed = -1;
        Node.IsOn = true;
        Name.Text = TankManager.Instance.ResolveNameById(vehicle.TankId).ToUpperInvariant();
        Tier.Show(TankManager.Instance.ResolveTierById(vehicle.TankId));
    }

    public override void Frame()
    {
        if (_vehicle.OrNull() is not { } vehicle) return;
        ShowHealth(vehicle);
        ShowSpeed((int)vehicle.CurrentSpeed);
        ShowWarnings();
    }

    private void ShowHealth(VehicleController vehicle)
    {
        if (vehicle.CurrentHP == _health) return;
        _health = vehicle.CurrentHP;
        var color = ((float)_health / Math.Max(vehicle.MaxHP, 1)) switch
        {
            > MediumHealth => FullColor,
            > LowHealth => MediumColor,
            _ => LowColor,
        };
        HealthBar.Show(vehicle, color);
        Health.Text = string.Create(CultureInfo.InvariantCulture, $"<b>{_health}</b> <color=#B4C0D0>/ {vehicle.MaxHP}</color>");
    }

    private void ShowSpeed(int speed)
    {
        if (speed == 0) _stoodAt = Clock.Now;
        else if (Clock.Now < _stoodAt + MinMovingSeconds) speed = 0;
        if (speed == _speed) return;
        _speed = speed;
        Speed.Text = StringCache.Instance.GetInt(speed);
    }

    private void ShowWarnings()
    {
        var vehicle = _vehicle;
        var isAlive = vehicle is { IsDestroyed: false };
        BurningIcon?.IsOn = isAlive && vehicle!.Burning;
        LavaIcon?.IsOn = isAlive && vehicle!.MyVehiclesDataInDamagedCollider != null;
        ShieldIcon?.IsOn = isAlive && vehicle!.ShieldActivated();
        LowHealthVignette?.IsOn = isAlive && HealthBar.Left.Fill <= LowHealth;
    }
}
