namespace Fenwaith.Game;

/// <summary>The top panel of the main menu, with the player's name, level, coins and gold, and the menu button.</summary>
public sealed class TopPanelController : FramePanel, IRegistered
{
    public static TopPanelController? Instance => Registry<TopPanelController>.NewestComponent;

    public override MainMenuPanelsSide Side => MainMenuPanelsSide.Top;
    public required PlayerNameController Name { get; init; }
    public required Label CoinsLabel { get; init; }
    public required Label GoldsLabel { get; init; }
    public required InsigniaView RankView { get; init; }
    public required PlatinumIndicator PremiumIndicator { get; init; }

    public void RefreshTopMenu() => Refresh();

    protected override void ShowValues()
    {
        Name.SetPlayerName(PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));
        var rewards = UserManager.Instance.Rewards;
        CoinsLabel.Text = NumberFormatter.FormatPrice(rewards.ShownCoins);
        GoldsLabel.Text = NumberFormatter.FormatPrice(rewards.ShownGold);
        RankView.Show(RankLevel.FromPoints(UserSettings.Instance.RankPoints));
        PremiumIndicator.ShowRemainingTime(UserSettings.Instance.Premium.RemainingTime);
    }

    public static void OnClickMenu() => MenuPanelController.Instance?.Toggle();

    public static void OnClickRank()
    {
        TapHereIndicator.Instance?.SetAsTapped();
        StatisticsController.Instance?.Open();
    }
}

public sealed class PlayerNameController : Component
{
    public required Label NameLabel { get; init; }

    public void SetPlayerName(string name) => NameLabel.Text = name.Trim();
}
