namespace Fenwaith.Game;

/// <summary>Spray at the leading end of the player's own vehicle while it drives through water.</summary>
public sealed class VehicleSpray : Component
{
    /// <summary>Lowest speed at which spray appears, in (km/h)².</summary>
    private const float MinSpraySpeedSquare = 10;

    private readonly VehicleController _vehicle;
    private ParticlesController? _frontSpray, _backSpray;

    public VehicleSpray(VehicleController vehicle)
    {
        _vehicle = vehicle;
        IsEnabled = false;
    }

    public Node? Front { get; set; }
    public Node? Back { get; set; }

    public override void Created()
    {
        if (Front != null) _frontSpray = new(Front);
        if (Back != null) _backSpray = new(Back);
        LeaveWater();
    }

    public void EnterWater() => IsEnabled = _vehicle is { isMine: true, isGfxLowQuality: false, IsDestroyed: false };

    public void LeaveWater()
    {
        IsEnabled = false;
        _frontSpray?.Stop();
        _backSpray?.Stop();
    }

    /// <summary>Switches the spray off permanently.</summary>
    public void Disable()
    {
        LeaveWater();
        SceneNodeUtils.DeActivate(Front);
        SceneNodeUtils.DeActivate(Back);
        _frontSpray?.Clear();
        _backSpray?.Clear();
    }

    /// <summary>Shows the spray again after the sniper view, which hides the player's own vehicle.</summary>
    public void Restore()
    {
        if (!IsEnabled) return;
        _frontSpray?.RestoreState();
        _backSpray?.RestoreState();
    }

    public override void Frame()
    {
        var isUnderWay = _vehicle.CurrentSpeedSquare >= MinSpraySpeedSquare;
        var isBackward = _vehicle.isMovingBackward();
        Switch(_frontSpray, isUnderWay && !isBackward);
        Switch(_backSpray, isUnderWay && isBackward);

        static void Switch(ParticlesController? spray, bool isOn)
        {
            if (isOn) spray?.Play();
            else spray?.Stop();
        }
    }
}
