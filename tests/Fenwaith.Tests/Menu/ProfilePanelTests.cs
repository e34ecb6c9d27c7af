using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ProfilePanelTests
{
    [Fact]
    public void Profile_panel_is_updated_only_when_the_profile_changes()
    {
        using var game = GameHost.Start();
        var purse = new TestProfilePanel();
        Scenes.Root.Add(new Node("Purse") { purse });
        game.Advance(0.2);
        Assert.Equal(1, purse.Looks);
        UserManager.Instance.SetStartBalance(700, 0);
        game.Advance(0.2);
        Assert.Equal((700, 2), (purse.Coins, purse.Looks));
        var settle = UserManager.Instance.ReserveCoins(300)!;
        game.Advance(0.2);
        Assert.Equal((400, 3), (purse.Coins, purse.Looks));
        settle(false);
        game.Advance(0.2);
        Assert.Equal((700, 4), (purse.Coins, purse.Looks));
    }

    private sealed class TestProfilePanel : ProfilePanel
    {
        public int Coins { get; private set; }
        public int Looks { get; private set; }

        protected override void Show()
        {
            (Coins, Looks) = (UserManager.Instance.Coins, Looks + 1);
            UserSettings.Instance.CanShowComm = Looks; // changes that a panel makes to the profile must not trigger another update
        }
    }
}
