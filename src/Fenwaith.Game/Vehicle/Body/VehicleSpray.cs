namespace Fenwaith.Game;

/// <summary>Spray at the leading end of the player's own vehicle while it drives through water.</summary>
public sealed class VehicleSpray : Component
{
    private const float MinSpeedSquare = 10; // lowest speed with spray, in (km/h)²

    private readonly VehicleController _vehicle;
    private ParticlesController? _frontSpray, _backSpray;

    public VehicleSpray(VehicleController vehicle)
    {
        _vehicle = vehicle;
        IsEnabled = false;
    }

    public Node? FrontEffect { get; set; }
    public Node? BackEffect { get; set; }

    public override void OnCreated()
    {
        if (FrontEffect != null) _frontSpray = new(FrontEffect);
        if (BackEffect != null) _backSpray = new(BackEffect);
        LeaveWater();
    }

    /// <summary>Starts to show the spray. Wrecks and low graphics quality have none.</summary>
    public void EnterWater() => IsEnabled = _vehicle is { IsMine: true, HasLowQuality: false, IsDestroyed: false };

    public void LeaveWater()
    {
        IsEnabled = false;
        _frontSpray?.Stop();
        _backSpray?.Stop();
    }

    /// <summary>Called when the vehicle is destroyed. Also removes the drops that are still in the air.</summary>
    public void Remove()
    {
        LeaveWater();
        SceneNodeUtils.DeActivate(FrontEffect);
        SceneNodeUtils.DeActivate(BackEffect);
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

    public override void OnFrame()
    {
        var isFastEnough = _vehicle.CurrentSpeedSquare >= MinSpeedSquare;
        var isReversing = _vehicle.IsMovingBackward;
        _frontSpray?.SetPlaying(isFastEnough && !isReversing);
        _backSpray?.SetPlaying(isFastEnough && isReversing);
    }
}
