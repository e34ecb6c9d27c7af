namespace Fenwaith.Game;

/// <summary>Progress bar for a player who is taking or delivering a flag. Its text tells the player to stay where they are.</summary>
public sealed class FlagClaimBar : Component
{
    private GameManager? _battle;

    /// <summary>What the text says. Null before it's first shown.</summary>
    private bool? _isDelivering;

    public required Node Panel { get; init; }
    public required Label Text { get; init; }
    public required Gauge Progress { get; init; }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnLateFrame()
    {
        var flag = _battle is { IsGameOver: false } ? FindClaimedFlag() : null;
        Panel.IsOn = flag != null;
        if (flag == null) return;
        Progress.Fill = flag.CaptureProgress;
        var isDelivering = flag.Carrier != null;
        if (isDelivering == _isDelivering) return;
        _isDelivering = isDelivering;
        Text.Text = isDelivering ? UiText.StayToWin : UiText.StayToTakeFlag;
    }

    private static CtfFlag? FindClaimedFlag()
    {
        if (CtfManager.Instance is not { } ctfManager) return null;
        foreach (var flag in ctfManager.Flags)
            if (flag.Countdown.Vehicle is { IsMine: true }) return flag;
        return null;
    }
}
