using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ProfilePanelTests
{
    [Fact]
    public void Profile_panel_is_updated_only_when_the_profile_changes()
    {
        using var game = GameHost.Start();
        var panel = new TestProfilePanel();
        Scenes.Root.Add(new Node("Purse") { panel });
        game.Advance(0.2);
        Assert.Equal(1, panel.UpdateCount);
        UserManager.Instance.Wallet.SetStartBalance(700, 0);
        game.Advance(0.2);
        Assert.Equal((700, 2), (panel.Coins, panel.UpdateCount));
        var payment = UserManager.Instance.Wallet.ReserveCoins(300)!;
        game.Advance(0.2);
        Assert.Equal((400, 3), (panel.Coins, panel.UpdateCount));
        payment.Settle(isPurchased: false);
        game.Advance(0.2);
        Assert.Equal((700, 4), (panel.Coins, panel.UpdateCount));
    }

    private sealed class TestProfilePanel : ProfilePanel
    {
        public int Coins { get; private set; }
        public int UpdateCount { get; private set; }

        protected override void ShowValues()
        {
            (Coins, UpdateCount) = (UserManager.Instance.Wallet.Coins, UpdateCount + 1);
            UserSettings.Instance.CanShowComm = UpdateCount; // if a panel itself changes the profile, that must not cause another update
        }
    }
}
