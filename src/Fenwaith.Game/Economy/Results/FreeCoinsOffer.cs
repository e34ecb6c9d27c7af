namespace Fenwaith.Game;

/// <summary>Gives the player free coins after a battle, then advertises another game by the same developers, if there is one.</summary>
public class FreeCoinsOffer : Component
{
    private const int CoinStep = 100, MaxCoinSteps = 19;

    public required UserSettings Profile { get; init; }
    public required Rewards Rewards { get; init; }
    public required Node FreeCoinsButton { get; init; } // hidden once the player has clicked it
    public bool IsQuitting { get; init; } // the game closes after the offer
    public bool IsOver => _areRewardsShown && !FreeCoinsButton.IsOn; // whether the coins are taken, or not allowed
    public static bool AreFreeCoinsEnabled => Preferences.GetInteger("frcoins") == 1; // set by the server

    private bool _areRewardsShown; // the free coins are only offered after the battle's rewards

    public override void OnCreated() => FreeCoinsButton.IsOn = false;

    /// <summary>Offers the free coins. Called when the battle's rewards have been shown.</summary>
    public void Offer()
    {
        _areRewardsShown = true;
        FreeCoinsButton.IsOn = AreFreeCoinsEnabled;
    }

    /// <summary>Pays the free coins. Called when the player clicks the button.</summary>
    public void TakeFreeCoins()
    {
        FreeCoinsButton.IsOn = false;
        var coins = Dice.NextInteger(1, MaxCoinSteps + 1) * CoinStep;
        Rewards.Pay("Commercial free click", coins, noticeDelaySeconds: 0);
        if (PromotedGame.ChooseRandom() is { } game) game.Advertise(Profile, onAnswered: () => Finish(coins));
        else Finish(coins);
    }

    /// <summary>Shows the coins that the player has received. If they wanted to quit, the game closes now.</summary>
    private void Finish(int coins)
    {
        if (IsQuitting) MenuManager.Instance?.QuitApp();
        ReceivedGoodsWindow.Show(UiText.Gift, UiText.GiftDescription, new(Coins: coins));
    }
}
