namespace Fenwaith.Game;

/// <summary>Shows the progress of a player who is taking or delivering a flag, and asks them to stay there.</summary>
public sealed class FlagClaimBar : Component
{
    private GameManager? _battle;
    private ImmutableArray<CtfFlag> _flags = [];
    private bool? _isDelivering; // what the text says. Null before it's first shown

    public required Node Panel { get; init; }
    public required Label Text { get; init; }
    public required Gauge Progress { get; init; }

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        _flags = CtfManager.Instance?.Flags ?? [];
    }

    public override void OnLateFrame()
    {
        var flag = _battle is { IsGameOver: false } ? FindClaimedFlag() : null;
        Panel.IsOn = flag != null;
        if (flag == null) return;
        Progress.Fill = flag.CaptureProgress;
        var isDelivering = flag.Carrier != null; // a flag without a carrier is being taken
        if (isDelivering == _isDelivering) return;
        _isDelivering = isDelivering;
        Text.Text = isDelivering ? UiText.StayToWin : UiText.StayToTakeFlag;
    }

    private CtfFlag? FindClaimedFlag()
    {
        foreach (var flag in _flags)
            if (flag.Countdown.Vehicle is { IsMine: true }) return flag;
        return null;
    }
}
