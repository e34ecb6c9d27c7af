namespace Fenwaith.Game;

/// <summary>Tells the player who stands at a flag's place that he gets it, or wins with it, if he stays, and how far he is.</summary>
public sealed class FlagClaimBar : Component
{
    private bool? _isWinning;

    public required Node Panel { get; init; }
    public required Label Text { get; init; }
    public required Gauge Progress { get; init; }

    public override void LateFrame()
    {
        var flag = GameManager.Instance is { IsGameOver: false } ? Find() : null;
        Panel.IsOn = flag != null;
        if (flag == null) return;
        Progress.Fill = flag.Taken;
        var isWinning = flag.Carrier != null;
        if (isWinning == _isWinning) return;
        _isWinning = isWinning;
        Text.Text = isWinning ? Words.StayToWin : Words.StayForFlag;
    }

    private static CtfFlag? Find()
    {
        if (CtfManager.Instance is not { } aims) return null;
        foreach (var flag in aims.Flags)
            if (flag.Claimant is { isMine: true }) return flag;
        return null;
    }
}
