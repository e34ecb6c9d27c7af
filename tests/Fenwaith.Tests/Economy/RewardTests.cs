using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RewardTests
{
    [Fact]
    public void Reward_is_credited_at_once_but_displayed_with_its_announcement()
    {
        using var game = TestGame.StartGame();
        var (coinsLabel, goldsLabel) = (new Label(), new Label());
        Scenes.Root.Add(new Node("Wallet") { new WalletView { CoinsLabel = coinsLabel, GoldsLabel = goldsLabel } });
        UserManager.Instance.Wallet.SetStartBalance(100, 5);
        UserManager.Instance.Rewards.Pay("", 500, noticeDelaySeconds: 1, gold: 7);
        UserManager.Instance.Rewards.Pay("", 20, noticeDelaySeconds: 0.5, gold: 1);
        game.Advance(0.6);
        var wallet = UserManager.Instance.Wallet;
        Assert.Equal((620, 13, "100.-", "5.-"), (wallet.Coins, wallet.Gold, coinsLabel.Text, goldsLabel.Text));
        game.Advance(0.6);
        Assert.Equal(("620.-", "13.-"), (coinsLabel.Text, goldsLabel.Text));
        UserManager.Instance.Rewards.Pay("", 80, noticeDelaySeconds: 1);
        game.Advance(0.1);
        Assert.Equal(("620.-", "13.-"), (coinsLabel.Text, goldsLabel.Text));
    }
}
