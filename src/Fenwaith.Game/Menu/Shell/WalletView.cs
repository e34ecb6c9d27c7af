namespace Fenwaith.Game;

/// <summary>Shows the player's coins and gold on pages where they can be spent.</summary>
public sealed class WalletView : ProfilePanel
{
    public required Label CoinsLabel { get; init; }
    public required Label GoldsLabel { get; init; }

    protected override void ShowValues()
    {
        CoinsLabel.Text = NumberFormatter.FormatPrice(Rewards.ShownCoins);
        GoldsLabel.Text = NumberFormatter.FormatPrice(Rewards.ShownGold);
    }
}
