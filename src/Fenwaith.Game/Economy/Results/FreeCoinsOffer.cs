namespace Fenwaith.Game;

/// <summary>Gives the player free coins after a battle, then advertises another game by the same developers, if there is one.</summary>
public class FreeCoinsOffer : Component
{
    private const int CoinStep = 100, MaxCoinSteps = 19;

    public required UserSettings Profile { get; init; }
    public required Rewards Rewards { get; init; }

    /// <summary>Button that gives the player the free coins. Hidden once they have taken them.</summary>
    public required Node FreeCoinsButton { get; init; }

    /// <summary>Whether the free coins are offered when the player quits. The game closes afterwards.</summary>
    public bool IsQuitting { get; init; }

    /// <summary>Whether the battle's rewards have been shown. The free coins are only offered after them.</summary>
    public bool AreRewardsShown { get; private set; }

    /// <summary>Whether the server allows free coins.</summary>
    public static bool AreFreeCoinsEnabled => Preferences.GetInteger("frcoins") == 1;

    public override void OnCreated() => FreeCoinsButton.IsOn = false;

    /// <summary>Offers the free coins. Called when the battle's rewards have been shown.</summary>
    public void Offer()
    {
        AreRewardsShown = true;
        FreeCoinsButton.IsOn = AreFreeCoinsEnabled;
    }

    /// <summary>Pays the free coins. Called when the player clicks the button.</summary>
    public void TakeFreeCoins()
    {
        FreeCoinsButton.IsOn = false;
        var coins = Dice.NextInteger(1, MaxCoinSteps + 1) * CoinStep;
        Rewards.Pay("Commercial free click", coins, noticeDelaySeconds: 0);
        if (PromotedGame.ChooseRandom() is { } game) Advertise(game, onAnswered: () => Finish(coins));
        else Finish(coins);
    }

    private void Finish(int coins)
    {
        if (IsQuitting) MenuManager.Instance?.QuitApp();
        ReceivedGoodsWindow.Show(UiText.Gift, UiText.GiftDescription, new(Coins: coins));
    }

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    private void Advertise(PromotedGame game, Action onAnswered)
    {
        if (WindowManager.ShowWindowSystemMessage() is not { } window) return;
        var message = SystemMessages.Promotion with { Title = Phrase.FromText(game.Name), NoLabel = PromotedGame.ChooseRefusalText() };
        window.Show(message, OpenPage, onAnswered);

        void OpenPage()
        {
            Profile.CommercialTapped = true;
            BackEndManager.Instance?.Developers.SendAnalytics("Click to " + game.Name);
            App.OpenLink(game.WebAddress);
            onAnswered();
        }
    }
}

/// <summary>Another game by the same developers, which is advertised after a battle.</summary>
/// <param name="ChanceKey">Key of the preference that stores the chance of showing this game, in per cent. The server sets it.</param>
public record PromotedGame(string GameId, string ChanceKey)
{
    private const string LastRefusalKey = "last_index_bb";

    private static readonly ImmutableArray<PromotedGame> _all = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];
    private static readonly ImmutableArray<Phrase> _refusalTexts = [UiText.NotNow, UiText.MaybeLater, UiText.NoThanks];

    /// <summary>Name of the advertised game. Empty if the game isn't configured.</summary>
    public string Name => Configuration is [_, var name] ? name : "";
    public string WebAddress => Configuration[0];

    /// <summary>The address and the name. The host can set them with an environment variable.</summary>
    private string[] Configuration => Deployment.GetPromotedGame(GameId).Split(' ', 2);

    private int ChancePercent => Preferences.GetInteger(ChanceKey);

    /// <returns>Null if none was chosen, because the chances add up to less than 100 %, or if the chosen game isn't configured.</returns>
    public static PromotedGame? ChooseRandom()
    {
        var randomPercent = Dice.NextInteger(1, 101);
        var totalPercent = 0;
        // The rarest game comes first, so that it still has its chance if all of them add up to more than 100 %.
        foreach (var game in _all.OrderBy(static game => game.ChancePercent))
        {
            totalPercent += game.ChancePercent;
            if (totalPercent >= randomPercent) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>Chooses the label for the button that declines the advertisement. It is never the same twice in a row.</summary>
    public static Phrase ChooseRefusalText()
    {
        var nextIndex = (Preferences.GetInteger(LastRefusalKey) + Dice.NextInteger(1, _refusalTexts.Length)) % _refusalTexts.Length;
        Preferences.Set(LastRefusalKey, nextIndex);
        return _refusalTexts[nextIndex];
    }
}
