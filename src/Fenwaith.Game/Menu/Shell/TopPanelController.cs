namespace Fenwaith.Game;

/// <summary>Who plays, his level, his coins and gold, and the way to all else, at the top of the menu.</summary>
public sealed class TopPanelController : FramePanel, IKnown
{
    public static TopPanelController? Instance => Known<TopPanelController>.One;

    public required PlayerNameController Name { get; init; }
    public required Label CoinsLabel { get; init; }
    public required Label GoldsLabel { get; init; }
    public required InsigniaView Rank { get; init; }
    public required PlatinumIndicator Premium { get; init; }

    public void RefreshTopMenu() => Refresh();

    protected override void Show()
    {
        Name.SetPlayerName(PlayerName.Shown(UserSettings.Instance.PlayerName));
        CoinsLabel.Text = StringUtils.ToMoney(Rewards.CoinsInView);
        GoldsLabel.Text = StringUtils.ToMoney(Rewards.GoldsInView);
        Rank.Show(new());
        Premium.RefreshAccount();
    }

    /// <summary>The list of all that is needed less often than a battle.</summary>
    public static void OnClickMenu() => MenuPanelController.Instance?.PlayAnimation();

    public static void OnClickRank()
    {
        TapHereIndicator.Instance?.SetAsTapped();
        StatisticsController.Instance?.ShowPanel();
    }
}
