namespace Fenwaith.Game;

/// <summary>Messages about the teams' flags. Each is shown for a few seconds.</summary>
public sealed class FlagMessages : Component
{
    private const float DisplaySeconds = 3;

    public required Node BringFlagHome { get; init; }

    /// <summary>Says that the player has to recover their own flag before the enemy's flag counts.</summary>
    public required Node OwnFlagMissing { get; init; }
    public required Node OwnFlagReturned { get; init; }
    public required Node OwnFlagTaken { get; init; }
    public required Node EnemyFlagTaken { get; init; }

    public void ShowBriefly(Node message)
    {
        message.IsOn = true;
        RunAfter(DisplaySeconds, () => message.IsOn = false);
    }

    public void HideAll()
    {
        foreach (var message in (ReadOnlySpan<Node>)[BringFlagHome, OwnFlagMissing, OwnFlagReturned, OwnFlagTaken, EnemyFlagTaken])
            message.IsOn = false;
    }
}

/// <summary>Progress bar for a player who is claiming a flag: taking the enemy's, or delivering it. Its text asks them to stay there.</summary>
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
