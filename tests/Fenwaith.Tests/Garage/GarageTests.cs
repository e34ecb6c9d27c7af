using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed partial class GarageTests
{
    private static readonly int _mosquitoId = Tanks.Mosquito.GetTankID(), _hawkerId = Tanks.Hawker.GetTankID();
    private static readonly TankUpgradeEnum[] _upgradeTypes =
        [TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    private static GameHost OpenHangar(string? dataFolder = null, int coins = 0, int golds = 0)
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, DataFolder = dataFolder });
        var settings = UserSettings.Instance;
        settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        if (coins > 0) UserManager.Instance.Wallet.SetStartBalance(coins, golds); // by now the game has set a new player's starting balance
        if (coins > 0) new TankUpgrades(_mosquitoId).PurchaseTank();
        return game;
    }

    [Fact]
    public void Purchased_upgrades_and_equipment_are_used_in_battle_and_kept_after_a_restart()
    {
        var dataFolder = Directory.CreateTempSubdirectory("garage").FullName;
        var cannonId = Tanks.Mosquito.DefaultPrimaryWeapon;
        string shownValues;
        using (var game = OpenHangar(dataFolder, coins: 60_000, golds: 100))
        {
            PanelSelectorInfouUI.Instance!.ShowInGarage(_hawkerId);
            Press(game, Key.Enter); // buys the vehicle
            Assert.True(TankViewerControlleruUI.Instance!.IsOpen);
            Press(game, Key.Enter); // selects the vehicle
            Assert.Equal(_hawkerId, UserSettings.Instance.SelectedTankId);
            Assert.Equal(48_000, UserSettings.Instance.Coins);

            foreach (var upgradeType in _upgradeTypes)
            {
                UpgradeuUI.Instance!.Open(upgradeType);
                Press(game, Key.Enter);
                Assert.True(GetUpgrade(upgradeType).IsUpgrading);
            }
            Press(game, Key.Enter); // finishes the last upgrade for gold
            Assert.Equal((1, false), (GetUpgrade(TankUpgradeEnum.Range).Level, GetUpgrade(TankUpgradeEnum.Range).IsUpgrading));
            Clock.Local += TimeSpan.FromHours(1);
            game.Advance(1);
            // The other upgrades have finished by themselves.
            Assert.All(_upgradeTypes[..^1], upgradeType => Assert.Equal(1, GetUpgrade(upgradeType).Level));

            UpgradeuUI.Instance!.ShowCannon(cannonId);
            UpgradeuUI.Instance.OnClickEquip();
            game.Advance(0.5);
            Press(game, Key.Enter); // moves the cannon over from the other vehicle
            Assert.Equal(cannonId, UserSettings.Instance.OwnedVehicles.GetCannonId(_hawkerId));
            Assert.Equal(-1, UserSettings.Instance.OwnedVehicles.GetCannonId(_mosquitoId));

            UpgradeuUI.Instance.OnClickWeaponShowRoom();
            game.Advance(0.5);
            game.Press(Key.Space); // fires the cannon in the showroom
            game.Advance(0.2);
            Assert.True(GarageManager.Instance!.ShownWeapon!.Progress < 1);
            game.Release(Key.Space);

            for (var level = 2; level <= 4; level++) // boosters require an upgraded vehicle
                foreach (var upgradeType in _upgradeTypes)
                {
                    Assert.True(GetUpgrade(upgradeType).TryStartUpgrade());
                    Assert.True(GetUpgrade(upgradeType).TryFinish(GetUpgrade(upgradeType).Timer.EndTime));
                }
            BoosterSlotPaneluUI.Instance!.Open(SlotId.slot02);
            Press(game, Key.Enter); // buys and equips the first booster
            Assert.Equal(BoosterId.Armor1, new VehicleBoosters(_hawkerId, UserSettings.Instance)[SlotId.slot02].Id);
            shownValues = GetShownValues(_hawkerId);
        }
        using (var game = OpenHangar(dataFolder))
        {
            Assert.Equal(shownValues, GetShownValues(UserSettings.Instance.SelectedTankId));

            BottomPanelController.StartTutorial(); // the tutorial is the quickest way to drive a vehicle on a map
            game.Advance(1);
            var ownVehicle = GameManager.Instance!.Vehicles.Own!;
            var vehicleSettings = UserSettings.Instance.OwnedVehicles.GetSettings(_hawkerId);
            Assert.Equal((_hawkerId, vehicleSettings.shieldHP, (float)vehicleSettings.MaxSpeed),
                (ownVehicle.TankId, (int)ownVehicle.MaxHP, ownVehicle.Stats.MaxSpeed));
            var cannonSettings = UserSettings.Instance.OwnedWeapons.GetSettings(cannonId);
            Assert.Equal(cannonSettings.ShotsPerMinute, ownVehicle.Weapons.Mounts[0].Weapon!.shotsPerMinute);
            // The booster isn't used up, because the tutorial isn't a real battle.
            Assert.Equal(BoosterId.Armor1, new VehicleBoosters(_hawkerId, UserSettings.Instance)[SlotId.slot02].Id);
        }
        Directory.Delete(dataFolder, recursive: true);

        static UpgradableItem GetUpgrade(TankUpgradeEnum upgradeType) =>
            UpgradableItem.Load(upgradeType, _hawkerId, UserSettings.Instance.OwnedVehicles.GetCannonId(_hawkerId));

        static string GetShownValues(int vehicleId) =>
            string.Join(' ', new VehicleSummary(UserSettings.Instance, vehicleId).GetStats().Select(static value => value.Text));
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
        using var game = OpenHangar();
        var boosterPage = BoosterSlotPaneluUI.Instance!;
        boosterPage.Open(SlotId.slot01);
        Assert.Equal([], GetShiningBoosters(0.5));
        boosterPage.Open(SlotId.slot04);
        Assert.Equal([], GetShiningBoosters(0.8));
        Assert.Equal([0], GetShiningBoosters(0.1));
        boosterPage.OnClickBooster(3);
        Assert.Equal([3], GetShiningBoosters(0.1));
        Assert.Equal([], GetShiningBoosters(4));
        boosterPage.OnClickBooster(3);
        Assert.Equal([3], GetShiningBoosters(0.1));

        int[] GetShiningBoosters(double seconds)
        {
            game.Advance(seconds);
            return [.. Enumerable.Range(0, boosterPage.BoosterTiles.Count)
                .Where(i => boosterPage.BoosterTiles[i].BoosterEmitter.Get<Emitter>()!.IsPlaying)];
        }
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Garage_opens_with_the_selected_vehicle()
    {
        using var game = OpenHangar(coins: 1000);
        new TankUpgrades(_hawkerId).PurchaseTank();
        UserSettings.Instance.SelectedTankId = _hawkerId;
        TankSelectorController.Instance!.Open();
        game.Advance(0.5);
        TankSelectorController.Instance!.OpenGarage(CameraMovementPaths.Instance!.FindVehicle(_hawkerId)!.Value.Garage.GarageType);
        Assert.Equal(_hawkerId, CameraMovementPaths.Instance.GetActualDroneID());
        Assert.False(PanelSelectorInfouUI.Instance!.Offer.Node.IsOn); // the vehicle is already selected
    }

    [Fact]
    public void Only_the_nearest_vehicles_are_loaded_in_the_garage()
    {
        using var game = OpenHangar();
        PanelSelectorInfouUI.Instance!.ShowInGarage(_mosquitoId);
        for (var i = 0; i < CameraMovementPaths.Instance!.CurrentGarage.Places.Count; i++)
        {
            game.Advance(0.5);
            List<DroneIcon> vehicleIcons = [];
            foreach (var path in CameraMovementPaths.Instance.Paths) path.Node.GetBelow(vehicleIcons);
            Assert.InRange(vehicleIcons.Count, 3, 5);
            PanelSelectorInfouUI.Instance.SwitchVehicle(1);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Double_click_acts_like_a_single_click(bool usesKeyboard)
    {
        using var game = OpenHangar(coins: 5_000, golds: 50);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        DoubleClick(UpgradeuUI.Instance.Offer.Button); // the button starts an upgrade, and then offers to finish it for gold
        Assert.True(GetShieldUpgrade().IsUpgrading);
        Assert.Equal(50, UserManager.Instance.Wallet.Gold);

        TankSelectorController.Instance!.Open();
        new TankUpgrades(_hawkerId).PurchaseTank();
        if (!usesKeyboard)
        {
            // The first click opens a page. The second must not select the vehicle that appears there under the pointer.
            DoubleClick(Scenes.Find(UiText.SandGarage.Name)!);
            Assert.Equal((true, _mosquitoId), (PanelSelectorInfouUI.Instance!.IsOpen, UserSettings.Instance.SelectedTankId));
        }
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawkerId);
        DoubleClick(PanelSelectorInfouUI.Instance.Offer.Button); // after the first click, the Play button appears in the same position
        Assert.Equal((_hawkerId, AppConstant.SceneMainMenu), (UserSettings.Instance.SelectedTankId, Scenes.Name));

        void DoubleClick(Node button)
        {
            game.Advance(1.5);
            game.MovePointer(button.Area.Centre);
            for (var clickIndex = 0; clickIndex < 2; clickIndex++)
            {
                if (usesKeyboard) game.Press(Key.Enter);
                else game.PressPointer();
                game.Advance(0.1);
                game.Release(Key.Enter);
                game.ReleasePointer();
                game.Advance(0.3);
            }
            game.Advance(1);
        }
    }

    /// <summary>The player holds the mouse button down on an owned vehicle, and moves the pointer by x and y pixels.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(6, -8, true)]
    [InlineData(0, -200, false)]
    [InlineData(40, 0, false)]
    public void Vehicle_is_selected_only_if_the_pointer_stays_still(float x, float y, bool isSelected)
    {
        using var game = OpenHangar(coins: 5_000);
        new TankUpgrades(_hawkerId).PurchaseTank();
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawkerId);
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
        Assert.Equal(isSelected, UserSettings.Instance.SelectedTankId == _hawkerId);
    }

    [Fact]
    public void Purchases_require_unlocked_items_and_enough_coins()
    {
        using var game = OpenHangar(coins: 12_000);
        Assert.False(CreateShop().TryBuyTank(Tanks.Stinger.GetTankID())); // the previous vehicle has to be bought first
        Assert.False(CreateShop().TryBuyTank(Tanks.GremlinELITE.GetTankID()));
        Assert.True(CreateShop().TryBuyTank(_hawkerId));
        Assert.False(CreateShop().TryBuyTank(_hawkerId));
        Assert.False(CreateShop().TryBuyTank(Tanks.Reaper.GetTankID()));
        var shieldUpgrade = UpgradableItem.Load(TankUpgradeEnum.Shield, _hawkerId, cannonId: 0);
        Assert.False(shieldUpgrade.TryUnlockStage(2));
        Assert.False(shieldUpgrade.TryStartUpgrade());
        Assert.Equal(0, UserSettings.Instance.Coins);
    }

    [Fact]
    public void Player_who_owns_all_vehicles_can_compare_two_of_them()
    {
        using var game = OpenHangar(coins: 100);
        foreach (var tank in Tanks.PlayableTanks) new TankUpgrades(tank.GetTankID()).PurchaseTank();
        VehicleInfoDynauUI.Instance!.Open();
        game.Advance(0.5);
        var selectedName = VehicleInfoDynauUI.Instance.SelectedVehicle.TankName.Text;
        var comparedName = VehicleInfoDynauUI.Instance.OtherVehicle.TankName.Text;
        Assert.Equal(
            [selectedName, comparedName], Tanks.PlayableTanks.Select(static tank => tank.Name).Intersect([selectedName, comparedName]));

        game.Advance(4); // waits until the glow behind the vehicles has ended
        VehicleInfoDynauUI.Instance.Compare(Tanks.Firefly.GetTankID());
        game.Advance(0.1);
        Assert.False(VehicleInfoDynauUI.Instance.SelectedVehicle.ShineEffect.Get<Emitter>()!.IsPlaying);
        Assert.True(VehicleInfoDynauUI.Instance.OtherVehicle.ShineEffect.Get<Emitter>()!.IsPlaying);
    }

    [Fact]
    public void Elite_vehicle_has_the_same_values_before_and_after_its_purchase()
    {
        using var game = OpenHangar();
        int[] eliteIds = [.. Tanks.All.Where(static tank => tank.IsAceTank).Select(static tank => tank.GetTankID())];
        var shownValues = eliteIds.Select(GetShownValues).ToArray();
        foreach (var tankId in eliteIds) new TankUpgrades(tankId).PurchaseTank();
        Assert.Equal(shownValues, eliteIds.Select(GetShownValues));

        static string GetShownValues(int tankId)
        {
            var rating = new VehicleRating(UserSettings.Instance, tankId).Value;
            return $"{string.Join(' ', new VehicleSummary(UserSettings.Instance, tankId).GetStats())} {rating:0.0}";
        }
    }

    [Fact]
    public void Cannon_has_the_same_values_before_and_after_its_purchase()
    {
        using var game = OpenHangar();
        var upgradePage = UpgradeuUI.Instance!;
        upgradePage.Open(TankUpgradeEnum.Weapon);
        for (var i = 1; i < CameraPointController.Instance!.ItemCount; i++)
        {
            upgradePage.SwitchItem(1);
            string[] shownValues =
                [.. upgradePage.Descriptions.Select(static row => (row.Arrow.IsOn ? row.NextValue : row.CurrentValue).Text)];
            new WeaponUpgrades(CameraPointController.Instance.ActualWeaponID).PurchaseWeapon();
            upgradePage.Refresh();
            Assert.Equal(shownValues, upgradePage.Descriptions.Select(static row => row.CurrentValue.Text));
        }
    }

    [Fact]
    public void Elite_cannon_is_shown_with_its_included_upgrades()
    {
        using var game = OpenHangar();
        var cannonId = Tanks.GremlinELITE.DefaultPrimaryWeapon;
        UserSettings.Instance.SelectedTankId = Tanks.GremlinELITE.GetTankID();
        ShowRoomWeapon.Instance!.ShowWeapon(cannonId);
        var fireRate = GarageManager.Instance!.ShownWeapon!.Weapon.shotsPerMinute;
        UpgradeuUI.Instance!.ShowCannon(cannonId);
        string[] shownValues = [.. UpgradeuUI.Instance.Descriptions.Select(static row => row.NextValue.Text).Take(3)];
        new TankUpgrades(Tanks.GremlinELITE.GetTankID()).PurchaseTank();
        UpgradeuUI.Instance.Refresh();
        Assert.Equal(shownValues, UpgradeuUI.Instance.Descriptions.Select(static row => row.CurrentValue.Text).Take(3));
        Assert.Equal(UserSettings.Instance.OwnedWeapons.GetSettings(cannonId).ShotsPerMinute, fireRate);
    }

    [Fact]
    public void Player_without_a_cannon_is_led_to_the_cannon_that_belongs_to_the_vehicle()
    {
        using var game = OpenHangar(coins: 100);
        CannonMount.OfSelectedVehicle.Remove();
        BottomPanelController.Instance!.OnClickPlayButton();
        Press(game, Key.Enter); // chooses a cannon
        Assert.True(UpgradeuUI.Instance!.IsOpen);
        UpgradeuUI.Instance.OnClickEquip();
        Assert.Equal(Tanks.Mosquito.DefaultPrimaryWeapon, UserSettings.Instance.OwnedVehicles.GetCannonId(_mosquitoId));
    }
}
