using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed partial class GarageTests
{
    private static readonly int _mosquito = Tanks.Mosquito.GetTankID(), _hawker = Tanks.Hawker.GetTankID();
    private static readonly TankUpgradeEnum[] _kinds =
        [TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    private static GameHost Open(string? folder = null, int coins = 0, int golds = 0)
    {
        var game = GameHost.Start(new() { Content = WholeGame.Content, DataFolder = folder });
        var settings = UserSettings.Instance;
        settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        if (coins > 0) UserManager.Instance.SetStartBalance(coins, golds); // by now the game has set a new player's starting balance
        if (coins > 0) new TankUpgrades(_mosquito).PurchaseTank();
        return game;
    }

    [Fact]
    public void Purchased_upgrades_and_equipment_are_used_in_battle_and_kept_after_a_restart()
    {
        var folder = Directory.CreateTempSubdirectory("garage").FullName;
        var cannon = Tanks.Mosquito.DefaultPrimaryWeapon;
        string shown;
        using (var game = Open(folder, coins: 60_000, golds: 100))
        {
            PanelSelectorInfouUI.Instance!.ShowInGarage(_hawker);
            Press(game, Key.Enter); // buys the vehicle
            Assert.True(TankViewerControlleruUI.Instance!.ShowNow);
            Press(game, Key.Enter); // selects the vehicle
            Assert.Equal(_hawker, UserSettings.Instance.SelectedTankId);
            Assert.Equal(48_000, UserSettings.Instance.Coins);

            foreach (var kind in _kinds)
            {
                UpgradeuUI.Instance!.Open(kind);
                Press(game, Key.Enter);
                Assert.True(Subject(kind).IsRunning);
            }
            Press(game, Key.Enter); // finishes the last upgrade for gold
            Assert.Equal((1, false), (Subject(TankUpgradeEnum.Range).Level, Subject(TankUpgradeEnum.Range).IsRunning));
            Clock.Local += TimeSpan.FromHours(1);
            game.Advance(1);
            // The other upgrades have finished by themselves.
            Assert.All(_kinds[..^1], kind => Assert.Equal(1, Subject(kind).Level));

            UpgradeuUI.Instance!.ShowWeapon(cannon);
            UpgradeuUI.Instance.OnClickEquip();
            game.Advance(0.5);
            Press(game, Key.Enter); // moves the cannon over from the other vehicle
            Assert.Equal(cannon, TankManager.Instance.GetCannonId(_hawker));
            Assert.Equal(-1, TankManager.Instance.GetCannonId(_mosquito));

            UpgradeuUI.Instance.OnClickWeaponShowRoom();
            game.Advance(0.5);
            game.Press(Key.Space); // fires the cannon in the showroom
            game.Advance(0.2);
            Assert.True(GarageManager.Instance!.ShownWeapon!.Progress < 1);
            game.Release(Key.Space);

            for (var level = 2; level <= 4; level++) // boosters require an upgraded vehicle
                foreach (var kind in _kinds)
                {
                    Assert.True(Subject(kind).TryStart());
                    Assert.True(Subject(kind).Finish(Subject(kind).EndsAt));
                }
            BoosterSlotPaneluUI.Instance!.Open(SlotId.slot02);
            Press(game, Key.Enter); // buys and equips the first booster
            Assert.Equal(BoosterId.Armor1, new BoosterManagerUUI(_hawker).Slot2Booster.Id);
            shown = Figures(_hawker);
        }
        using (var game = Open(folder))
        {
            Assert.Equal(shown, Figures(UserSettings.Instance.SelectedTankId));

            BottomPanelController.StartTutorial(); // the quickest way to drive a vehicle on a map
            game.Advance(1);
            var own = GameManager.Instance!.GetMyTankController()!;
            var vehicle = TankManager.Instance.GetCurrentTankSettingsById(_hawker);
            Assert.Equal((_hawker, vehicle.shieldHP, (float)vehicle.MaxSpeed),
                (own.TankId, (int)own.MaxHP, own.maxSpeed));
            var mounted = WeaponManager.Instance.GetCurrentWeaponSettingsById(cannon);
            Assert.Equal(mounted.ShotsPerMinute, own.WeaponHubs[0].weapon!.shotsPerMinute);
            // The booster isn't used up, because this isn't a real battle.
            Assert.Equal(BoosterId.Armor1, new BoosterManagerUUI(_hawker).Slot2Booster.Id);
        }
        Directory.Delete(folder, recursive: true);

        static UpgradableItem Subject(TankUpgradeEnum kind) =>
            new(kind, _hawker, TankManager.Instance.GetCannonId(_hawker));

        static string Figures(int vehicleId) =>
            string.Join(' ', VehicleSummary.Of(vehicleId).Select(static figure => figure.Text));
    }

    private static void Press(GameHost game, Key key)
    {
        game.Advance(1.1); // new windows ignore keys for a moment
        game.Press(key);
        game.Advance(0.1);
        game.Release(key);
        game.Advance(0.3);
    }

    [Fact]
    public void Selected_booster_shines_briefly()
    {
        using var game = Open();
        var page = BoosterSlotPaneluUI.Instance!;
        page.Open(SlotId.slot01);
        Assert.Equal([], ShiningAfter(0.5));
        page.Open(SlotId.slot04);
        Assert.Equal([], ShiningAfter(0.8));
        Assert.Equal([0], ShiningAfter(0.1));
        page.OnClickBooster(3);
        Assert.Equal([3], ShiningAfter(0.1));
        Assert.Equal([], ShiningAfter(4));
        page.OnClickBooster(3);
        Assert.Equal([3], ShiningAfter(0.1));

        int[] ShiningAfter(double seconds)
        {
            game.Advance(seconds);
            return [.. Enumerable.Range(0, page.Entries.Count)
                .Where(i => page.Entries[i].BoosterEmitter.Get<Emitter>()!.IsPlaying)];
        }
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Garage_opens_with_the_selected_vehicle()
    {
        using var game = Open(coins: 1000);
        new TankUpgrades(_hawker).PurchaseTank();
        UserSettings.Instance.SelectedTankId = _hawker;
        TankSelectorController.Instance!.ShowPanel();
        game.Advance(0.5);
        TankSelectorController.OnClickGarage(CameraMovementPaths.Instance!.GetGarage(_hawker)!.Value);
        Assert.Equal(_hawker, CameraMovementPaths.Instance.GetActualDroneID());
        Assert.False(PanelSelectorInfouUI.Instance!.Offer.Node.IsOn); // the vehicle is already selected
    }

    [Fact]
    public void Only_the_nearest_vehicles_are_loaded_in_the_garage()
    {
        using var game = Open();
        PanelSelectorInfouUI.Instance!.ShowInGarage(_mosquito);
        for (var turn = 0; turn < CameraMovementPaths.Instance!.CurrentGarage.Points.Count; turn++)
        {
            game.Advance(0.5);
            List<DroneIcon> vehicles = [];
            foreach (var garage in CameraMovementPaths.Instance.Paths) garage.Node.GetBelow(vehicles);
            Assert.InRange(vehicles.Count, 3, 5);
            PanelSelectorInfouUI.Instance.SwitchVehicle(1);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Double_click_acts_like_a_single_click(bool isByKey)
    {
        using var game = Open(coins: 5_000, golds: 50);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        Twice(UpgradeuUI.Instance.Offer.Button); // the button starts an upgrade, and then offers to finish it for gold
        Assert.True(Shield().IsRunning);
        Assert.Equal(50, UserManager.Instance.Golds);

        TankSelectorController.Instance!.ShowPanel();
        new TankUpgrades(_hawker).PurchaseTank();
        if (!isByKey)
        {
            // The second click must not select the vehicle that appears under the pointer.
            Twice(Scenes.Find(Words.SandGarage.Name)!);
            Assert.Equal((true, _mosquito), (PanelSelectorInfouUI.Instance!.ShowNow, UserSettings.Instance.SelectedTankId));
        }
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawker);
        Twice(PanelSelectorInfouUI.Instance.Offer.Button); // the Play button appears in the same position
        Assert.Equal((_hawker, AppConstant.SceneMainMenu), (UserSettings.Instance.SelectedTankId, Scenes.Name));

        void Twice(Node button)
        {
            game.Advance(1.5);
            game.MovePointer((button.Area.Corner(0) + button.Area.Corner(2)) / 2);
            for (var click = 0; click < 2; click++)
            {
                if (isByKey) game.Press(Key.Enter);
                else game.PressPointer();
                game.Advance(0.1);
                game.Release(Key.Enter);
                game.ReleasePointer();
                game.Advance(0.3);
            }
            game.Advance(1);
        }
    }

    /// <summary>x and y are how far the pointer moves, in pixels, while the player holds it on an owned vehicle.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(6, -8, true)]
    [InlineData(0, -200, false)]
    [InlineData(40, 0, false)]
    public void Vehicle_is_selected_only_if_the_pointer_stays_still(float x, float y, bool isTaken)
    {
        using var game = Open(coins: 5_000);
        new TankUpgrades(_hawker).PurchaseTank();
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawker);
        game.Advance(2);
        game.MovePointer(new(600, 500));
        game.PressPointer();
        for (var step = 1; step <= 20; step++)
        {
            game.Advance(0.1);
            game.MovePointer(new Vector2(600, 500) + new Vector2(x, y) * step / 20);
        }
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.1);
        Assert.Equal(isTaken, UserSettings.Instance.SelectedTankId == _hawker);
    }

    [Fact]
    public void Purchases_require_unlocked_items_and_enough_coins()
    {
        using var game = Open(coins: 12_000);
        Assert.False(GarageShop.TryBuyTank(Tanks.Stinger.GetTankID())); // the previous vehicle has to be bought first
        Assert.False(GarageShop.TryBuyTank(Tanks.GremlinELITE.GetTankID()));
        Assert.True(GarageShop.TryBuyTank(_hawker));
        Assert.False(GarageShop.TryBuyTank(_hawker));
        Assert.False(GarageShop.TryBuyTank(Tanks.Reaper.GetTankID()));
        var shield = new UpgradableItem(TankUpgradeEnum.Shield, _hawker, cannonId: 0);
        Assert.False(shield.TryUnlockStage(2));
        Assert.False(shield.TryStart());
        Assert.Equal(0, UserSettings.Instance.Coins);
    }

    [Fact]
    public void Player_who_owns_all_vehicles_can_compare_two_of_them()
    {
        using var game = Open(coins: 100);
        foreach (var tank in Tanks.ForPlayers) new TankUpgrades(tank.GetTankID()).PurchaseTank();
        VehicleInfoDynauUI.Instance!.ShowPanel();
        game.Advance(0.5);
        var own = VehicleInfoDynauUI.Instance.Selected.TankName.Text;
        var other = VehicleInfoDynauUI.Instance.Compared.TankName.Text;
        Assert.Equal(
            [own, other], Tanks.ForPlayers.Select(static tank => tank.Name).Intersect([own, other]));

        game.Advance(4); // until the glow behind the vehicles has ended
        VehicleInfoDynauUI.Instance.Compare(Tanks.Firefly.GetTankID());
        game.Advance(0.1);
        Assert.False(VehicleInfoDynauUI.Instance.Selected.Shine.Get<Emitter>()!.IsPlaying);
        Assert.True(VehicleInfoDynauUI.Instance.Compared.Shine.Get<Emitter>()!.IsPlaying);
    }

    [Fact]
    public void Elite_vehicle_has_the_same_values_before_and_after_its_purchase()
    {
        using var game = Open();
        int[] elites = [.. Tanks.All.Where(static tank => tank.IsAceTank).Select(static tank => tank.GetTankID())];
        var said = elites.Select(Figures).ToArray();
        foreach (var tankId in elites) new TankUpgrades(tankId).PurchaseTank();
        Assert.Equal(said, elites.Select(Figures));

        static string Figures(int tankId) =>
            $"{string.Join(' ', VehicleSummary.Of(tankId))} {VehicleSummary.GetRating(tankId):0.0}";
    }

    [Fact]
    public void Cannon_has_the_same_values_before_and_after_its_purchase()
    {
        using var game = Open();
        var page = UpgradeuUI.Instance!;
        page.Open(TankUpgradeEnum.Weapon);
        for (var i = 1; i < CameraPointController.Instance!.Count; i++)
        {
            page.SwitchItem(1);
            string[] said =
                [.. page.Descriptions.Select(static line => (line.Arrow.IsOn ? line.PlusValue : line.BaseValue).Text)];
            new WeaponUpgrades(CameraPointController.Instance.ActualWeaponID).PurchaseWeapon();
            page.Refresh();
            Assert.Equal(said, page.Descriptions.Select(static line => line.BaseValue.Text));
        }
    }

    [Fact]
    public void Elite_cannon_is_shown_with_its_included_upgrades()
    {
        using var game = Open();
        var cannon = Tanks.GremlinELITE.DefaultPrimaryWeapon;
        UserSettings.Instance.SelectedTankId = Tanks.GremlinELITE.GetTankID();
        ShowRoomWeapon.Instance!.ShowWeapon(cannon);
        var rate = GarageManager.Instance!.ShownWeapon!.Weapon.shotsPerMinute;
        UpgradeuUI.Instance!.ShowWeapon(cannon);
        string[] said = [.. UpgradeuUI.Instance.Descriptions.Select(static line => line.PlusValue.Text).Take(3)];
        new TankUpgrades(Tanks.GremlinELITE.GetTankID()).PurchaseTank();
        UpgradeuUI.Instance.Refresh();
        Assert.Equal(said, UpgradeuUI.Instance.Descriptions.Select(static line => line.BaseValue.Text).Take(3));
        Assert.Equal(WeaponManager.Instance.GetCurrentWeaponSettingsById(cannon).ShotsPerMinute, rate);
    }

    [Fact]
    public void Player_without_a_cannon_is_led_to_the_cannon_that_belongs_to_the_vehicle()
    {
        using var game = Open(coins: 100);
        GarageShop.Unequip();
        BottomPanelController.Instance!.OnClickPlayButton();
        Press(game, Key.Enter); // chooses a cannon
        Assert.True(UpgradeuUI.Instance!.ShowNow);
        UpgradeuUI.Instance.OnClickEquip();
        Assert.Equal(Tanks.Mosquito.DefaultPrimaryWeapon, TankManager.Instance.GetCannonId(_mosquito));
    }
}
