namespace Fenwaith.Game;

/// <summary>The coins that players earn with each step of the menu's tour, and the message that shows them.</summary>
public sealed class TourReward(Wallet wallet)
{
    public const string MessageTemplatePath = "DynaUI/TapPointerReward";
    public const int Coins = 250;
    public const float DisplaySeconds = 2.5f;

    private Node? _message;

    public void Pay()
    {
        wallet.AddCoins(Coins);
        BackEndManager.Instance?.WalletReports.ReportIncome(gold: 0, Coins, ChangeAccountPrice.TapPointer);
    }

    /// <param name="stepCount">Number of steps that have just been paid.</param>
    public void Show(int stepCount)
    {
        MenuSounds.PlayPurchase();
        _message?.Destroy(); // the previous message may still be fading
        _message = Library.Find<Template>(MessageTemplatePath)?.Instantiate(Scenes.Root);
        _message?.Get<AmountRow>()?.Show(stepCount * Coins);
        _message?.Destroy(DisplaySeconds);
    }
}
