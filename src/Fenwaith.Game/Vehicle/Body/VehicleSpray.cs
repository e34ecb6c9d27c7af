namespace Fenwaith.Game;

/// <summary>In a river the own vehicle throws up water, at the end that goes first.</summary>
public sealed class VehicleSpray : Component
{
    /// <summary>(km/h)²</summary>
    private const float SprayFrom = 10;

    private readonly VehicleController _vehicle;
    private ParticlesController? _ahead, _behind;

    public VehicleSpray(VehicleController vehicle)
    {
        _vehicle = vehicle;
        IsEnabled = false;
    }

    public Node? Front { get; set; }
    public Node? Back { get; set; }

    public override void Created()
    {
        if (Front != null) _ahead = new(Front);
        if (Back != null) _behind = new(Back);
        Leave();
    }

    public void Enter() => IsEnabled = _vehicle is { isMine: true, isGfxLowQuality: false, IsDestroyed: false };

    public void Leave()
    {
        IsEnabled = false;
        _ahead?.Stop();
        _behind?.Stop();
    }

    /// <summary>For good.</summary>
    public void Disable()
    {
        Leave();
        SceneNodeUtils.DeActivate(Front);
        SceneNodeUtils.DeActivate(Back);
        _ahead?.Clear();
        _behind?.Clear();
    }

    /// <summary>After the sniper's view, in which the own vehicle isn't seen.</summary>
    public void Restore()
    {
        if (!IsEnabled) return;
        _ahead?.RestoreState();
        _behind?.RestoreState();
    }

    public override void Frame()
    {
        var isUnderWay = _vehicle.CurrentSpeedSquare >= SprayFrom;
        var isBackward = _vehicle.isMovingBackward();
        Switch(_ahead, isUnderWay && !isBackward);
        Switch(_behind, isUnderWay && isBackward);

        static void Switch(ParticlesController? spray, bool isOn)
        {
            if (isOn) spray?.Play();
            else spray?.Stop();
        }
    }
}
