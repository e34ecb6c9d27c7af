namespace Fenwaith.Game;

/// <summary>Offers free coins after a battle, then advertises another game by the same developers, if there is one.</summary>
public sealed class CommercialController : Component
{
    private const int MinPrice = 100, MaxPrice = 2000, StepPrice = 100;

    /// <summary>Button that gives the player the free coins. Hidden once they have taken them.</summary>
    public required Node FreeCoinsButton { get; init; }

    /// <summary>Whether the free coins are offered when the player quits. The game closes afterwards.</summary>
    public bool InQuitProces { get; init; }

    /// <summary>Whether the battle's rewards have been shown. The free coins are only offered after them.</summary>
    public bool AreRewardsShown { get; private set; }

    /// <summary>Whether the server allows free coins.</summary>
    public static bool AreFreeCoinsEnabled => Preferences.GetInteger("frcoins") == 1;

    public override void OnCreated() => FreeCoinsButton.IsOn = false;

    public void ShowFreecoinsBattle()
    {
        AreRewardsShown = true;
        FreeCoinsButton.IsOn = AreFreeCoinsEnabled;
    }

    public void Show()
    {
        FreeCoinsButton.IsOn = false;
        var coins = Dice.NextInteger(1, (MaxPrice - MinPrice) / StepPrice + 1) * StepPrice;
        Rewards.PayReward(coins, golds: 0, noticeDelaySeconds: 0);
        BackEndManager.Instance?.Wallet.ReportPrice("Commercial free click", coins);
        if (CommercialSettings.Draw() is { } game) ShowPromotion(game, ShowConfirmation);
        else ShowConfirmation();

        void ShowConfirmation()
        {
            if (InQuitProces) MenuManager.Instance?.QuitApp();
            PanelCoinsPurchasedDynauUI.Show(UiText.Gift, UiText.GiftDescription, new(Coins: coins));
        }
    }

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    private static void ShowPromotion(CommercialSettings game, Action onAnswered)
    {
        if (WindowManager.ShowWindowSystemMessage() is not { } window) return;
        var message = SystemMessages.Promotion with
        {
            Title = Phrase.FromText(game.Name),
            NoLabel = CommercialSettings.GetRefusalText(),
        };
        window.Show(message, OpenPage, onAnswered);

        void OpenPage()
        {
            UserSettings.Instance.CommercialTapped = true;
            BackEndManager.Instance?.Developers.SendAnalytics("Click to " + game.Name);
            App.OpenLink(game.WebAddress);
            onAnswered();
        }
    }
}
