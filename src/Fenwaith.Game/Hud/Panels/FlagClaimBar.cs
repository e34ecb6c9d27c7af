namespace Fenwaith.Game;

/// <summary>Progress bar for a player who is taking or delivering a flag. Its text tells the player to stay where they are.</summary>
public sealed class FlagClaimBar : Component
{
    private bool? _isDelivering;

    public required Node Panel { get; init; }
    public required Label Text { get; init; }
    public required Gauge Progress { get; init; }

    public override void LateFrame()
    {
        var flag = GameManager.Instance is { IsGameOver: false } ? FindFlag() : null;
        Panel.IsOn = flag != null;
        if (flag == null) return;
        Progress.Fill = flag.TakingProgress;
        var isWinning = flag.Carrier != null;
        if (isWinning == _isDelivering) return;
        _isDelivering = isWinning;
        Text.Text = isWinning ? Words.StayToWin : Words.StayForFlag;
    }

    private static CtfFlag? FindFlag()
    {
        if (CtfManager.Instance is not { } aims) return null;
        foreach (var flag in aims.Flags)
            if (flag.Claimant is { isMine: true }) return flag;
        return null;
    }
}
