namespace Fenwaith.Game;

/// <summary>Gives the player free coins after a battle, then advertises another game by the same developers, if there is one.</summary>
public sealed partial class CommercialController : Component
{
    private const int CoinStep = 100, MaxSteps = 19;

    /// <summary>Button that gives the player the free coins. Hidden once they have taken them.</summary>
    public required Node FreeCoinsButton { get; init; }

    /// <summary>Whether the free coins are offered when the player quits. The game closes afterwards.</summary>
    public bool InQuitProces { get; init; }

    /// <summary>Whether the battle's rewards have been shown. The free coins are only offered after them.</summary>
    public bool AreRewardsShown { get; private set; }

    public static bool AreFreeCoinsEnabled => Preferences.GetInteger("frcoins") == 1;

    public override void OnCreated() => FreeCoinsButton.IsOn = false;

    /// <summary>Offers the free coins. Called when the battle's rewards have been shown.</summary>
    public void ShowFreecoinsBattle()
    {
        AreRewardsShown = true;
        FreeCoinsButton.IsOn = AreFreeCoinsEnabled;
    }

    /// <summary>Pays the free coins. Called when the player clicks the button.</summary>
    public void TakeFreeCoins()
    {
        FreeCoinsButton.IsOn = false;
        var coins = Dice.NextInteger(1, MaxSteps + 1) * CoinStep;
        Rewards.PayReward(coins, golds: 0, noticeDelaySeconds: 0);
        BackEndManager.Instance?.Wallet.ReportPrice("Commercial free click", coins);
        if (CommercialSettings.ChooseRandom() is { } game) Advertise(game, onAnswered: () => Confirm(coins));
        else Confirm(coins);
    }

    private void Confirm(int coins)
    {
        if (InQuitProces) MenuManager.Instance?.QuitApp();
        PanelCoinsPurchasedDynauUI.Show(UiText.Gift, UiText.GiftDescription, new(Coins: coins));
    }

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    private static void Advertise(CommercialSettings game, Action onAnswered)
    {
        if (WindowManager.ShowWindowSystemMessage() is not { } window) return;
        var message = SystemMessages.Promotion with { Title = Phrase.FromText(game.Name), NoLabel = CommercialSettings.GetRefusalText() };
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

/// <summary>Another game by the same developers, which is advertised after a battle.</summary>
/// <param name="ChanceKey">Key of the preference that stores the chance of showing this game, in per cent. The server sets it.</param>
public sealed record CommercialSettings(string GameId, string ChanceKey)
{
    private const string LastRefusalKey = "last_index_bb";

    private static readonly ImmutableArray<CommercialSettings> All = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];

    private static readonly ImmutableArray<Phrase> _refusalTexts = [UiText.NotNow, UiText.MaybeLater, UiText.NoThanks];

    /// <summary>Name of the advertised game. Empty if the game isn't configured.</summary>
    public string Name => Deployment.GetPromotedGame(GameId).Split(' ', 2) is [_, var name] ? name : "";
    public string WebAddress => Deployment.GetPromotedGame(GameId).Split(' ', 2)[0];

    /// <summary>Chooses a random game to advertise.</summary>
    /// <returns>Null if none was chosen, because the chances add up to less than 100 %, or if the chosen game isn't configured.</returns>
    public static CommercialSettings? ChooseRandom()
    {
        var randomPercent = Dice.NextInteger(1, 101);
        var totalChance = 0;
        foreach (var game in All.OrderBy(static game => Preferences.GetInteger(game.ChanceKey)))
        {
            totalChance += Preferences.GetInteger(game.ChanceKey);
            if (totalChance >= randomPercent) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>Returns the label for the button that declines the advertisement. Never returns the same label twice in a row.</summary>
    public static Phrase GetRefusalText()
    {
        var nextIndex = (Preferences.GetInteger(LastRefusalKey) + Dice.NextInteger(1, _refusalTexts.Length)) % _refusalTexts.Length;
        Preferences.Set(LastRefusalKey, nextIndex);
        return _refusalTexts[nextIndex];
    }
}
