namespace Fenwaith.Game;

/// <summary>A gift after the battle: some coins, and then a look at another game of the makers, if there is one.</summary>
public sealed class CommercialController : Component
{
    private const int MinPrice = 100, MaxPrice = 2000, StepPrice = 100;

    /// <summary>Goes with the gift.</summary>
    public required Node FreeCoinsButton { get; init; }

    /// <summary>Given when the player leaves the game, which ends after it.</summary>
    public bool InQuitProces { get; init; }

    /// <summary>The battle's rewards have been counted.</summary>
    public bool HasCome { get; private set; }

    public override void Created() => FreeCoinsButton.IsOn = false;

    public void ShowFreecoinsBattle() => (HasCome, FreeCoinsButton.IsOn) = (true, Preferences.Whole("frcoins") == 1);

    public void Show()
    {
        FreeCoinsButton.IsOn = false;
        var coins = Dice.Whole(1, (MaxPrice - MinPrice) / StepPrice + 1) * StepPrice;
        Rewards.Pay(coins, golds: 0, secondsToTell: 0);
        BackEndManager.Instance?.ChangeUserAccount("Commercial free click", coins);
        if (CommercialSettings.Draw() is { } game) WindowManager.ShowWindowSystemMessage()?.ShowPromotion(game, Tell);
        else Tell();

        void Tell()
        {
            if (InQuitProces) MenuManager.Instance?.QuitApp();
            PanelCoinsPurchasedDynauUI.Show(Words.Gift, Words.GiftReason, new(Coins: coins));
        }
    }
}
