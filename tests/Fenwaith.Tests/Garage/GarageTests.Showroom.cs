using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed partial class GarageTests
{
    [Fact]
    public void Click_in_the_showroom_selects_an_owned_vehicle_or_leads_back()
    {
        using var game = OpenHangar(coins: 12_000);
        TankViewerControlleruUI.Instance!.ShowTank(_mosquitoId);
        game.Advance(1);
        TankViewerControlleruUI.Instance.ShowTank(_hawkerId);
        game.Advance(1);
        Assert.Equal(Tanks.Hawker.Name, TankViewerControlleruUI.Instance.View.ItemName.Text);
        Drag(distance: 300);
        Assert.True(TankViewerControlleruUI.Instance.IsOpen); // dragging turns the vehicle instead of closing the showroom
        Drag(distance: 0, height: 0.15f);
        Assert.True(TankViewerControlleruUI.Instance.IsOpen); // a click on the floor does nothing
        Drag(distance: 0);
        Assert.True(PanelSelectorInfouUI.Instance!.IsOpen);
        Assert.True(CreateShop().TryBuyTank(_hawkerId));
        TankViewerControlleruUI.Instance.ShowTank(_hawkerId);
        game.Advance(2);
        Drag(distance: 0);
        Assert.Equal((_hawkerId, false), (UserSettings.Instance.SelectedTankId, TankViewerControlleruUI.Instance.IsOpen));

        TankViewerControlleruUI.Instance.ShowTank(_hawkerId); // the shop opens the showroom in the same way after a purchase
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(MenuManager.Instance!.IsHangarUncovered);
        PanelSelectorInfouUI.Instance.ShowInGarage(_hawkerId);
        TankViewerControlleruUI.Instance.ShowTank(_hawkerId);
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(PanelSelectorInfouUI.Instance.IsOpen);

        game.Advance(2);
        Drag(distance: 0, height: 0.15f);
        Assert.True(PanelSelectorInfouUI.Instance.IsOpen); // a click on the floor does nothing
        game.MovePointer(default);
        game.Advance(1);
        var vehicleButton = PanelSelectorInfouUI.Instance.Node.Find("Thing")!.Get<Button>()!;
        // Keyboard players can't click beside the vehicle, so Enter leads back to the hangar.
        Widgets.Current.Keys.Presses.Press(vehicleButton, Key.Enter);
        Assert.True(MenuManager.Instance.IsHangarUncovered);

        void Drag(float distance, float height = 0.5f)
        {
            game.MovePointer(new(Screen.Width / 2f, Screen.Height * height));
            game.PressPointer();
            game.Advance(0.1);
            game.MovePointer(new(Screen.Width / 2f + distance, Screen.Height * height));
            game.Advance(0.1);
            game.ReleasePointer();
            game.Advance(1);
        }
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Fireworks_start_two_seconds_after_a_purchase_unless_the_player_moved_on(bool isVehicleSelected, bool areFireworksHeard)
    {
        using var game = OpenHangar(coins: 12_000);
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawkerId);
        PanelSelectorInfouUI.Instance.OnClickBuy();
        var fireworksSound = GarageManager.Instance!.Fireworks.Get<Speaker>()!;
        game.Advance(1.8);
        Assert.False(fireworksSound.Node.IsOn); // the fireworks and their sound start together
        if (isVehicleSelected) TankViewerControlleruUI.Instance!.OnClickSelectLabel();
        game.Advance(0.4);
        Assert.Equal(areFireworksHeard, fireworksSound.IsPlaying);
    }

    [Fact]
    public void Each_purchase_has_its_own_fireworks()
    {
        using var game = OpenHangar(coins: 72_000);
        BuyVehicle(_hawkerId);
        game.Advance(1);
        TankViewerControlleruUI.Instance!.OnClickSelectLabel();
        BuyVehicle(CameraMovementPaths.Instance!.CurrentGarage.Places[2].VehicleId);
        game.Advance(1.5);
        Assert.False(GarageManager.Instance!.Fireworks.IsOn); // the second purchase has postponed the fireworks
        game.Advance(0.6);
        Assert.True(GarageManager.Instance.Fireworks.IsOn);

        static void BuyVehicle(int tankId)
        {
            PanelSelectorInfouUI.Instance!.ShowInGarage(tankId);
            PanelSelectorInfouUI.Instance.OnClickBuy();
        }
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void Vehicles_are_completely_visible_in_the_showroom_from_all_sides(int width, int height)
    {
        using var game = OpenHangar();
        game.Resize(width, height);
        var garageManager = GarageManager.Instance!;
        foreach (var tank in new[] { Tanks.Hornet, Tanks.Seth, Tanks.Rapier, Tanks.Draco, Tanks.Triton, Tanks.Lucipher })
        {
            TankViewerControlleruUI.Instance!.ShowTank(tank.GetTankID());
            game.Advance(1);
            var vehicleModel = StaticModel.MergeMeshes(garageManager.VehicleParent.Find(tank.Name)!.Find("Body")!, usesLowestDetail: false);
            for (var side = 0; side < 8; side++)
            {
                garageManager.showRoomRotator.Drag(new(0.25f, 0));
                game.Advance(0.05);
                var screenPoints = vehicleModel.Vertices.Select(static vertex => Scenes.MainCamera!.ToView(vertex.Position)).ToArray();
                Assert.True(screenPoints.All(static point => point is { X: > 0 and < 1, Y: > 0 and < 1 }), $"{tank.Name} is cut off");
            }
        }
    }

    [Fact]
    public void Missing_coins_fit_on_the_purchase_button_in_Russian()
    {
        using var game = OpenHangar();
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        new TankUpgrades(Tanks.Zephyr.GetTankID()).PurchaseTank(); // unlocks SETH
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        TankViewerControlleruUI.Instance!.ShowTank(Tanks.Seth.GetTankID());
        game.Advance(1.5);
        var offer = TankViewerControlleruUI.Instance.View.Offer;
        Assert.True(offer.FullPrice.Row.IsOn); // the player may buy it, but doesn't have enough coins
        Assert.InRange(offer.Price.Amount.Node.Area.TopRight.X, 0, offer.Button.Area.TopRight.X - 20);
    }

    [Fact]
    public void Pinching_zooms_in_the_showroom_without_selecting_the_vehicle()
    {
        using var game = OpenHangar(coins: 1_000);
        TankViewerControlleruUI.Instance!.ShowTank(_mosquitoId);
        game.Advance(2);
        var centre = new Vector2(Screen.Width / 2f, Screen.Height / 2f);
        var lens = GarageManager.Instance!.pathsManager.CameraLens;
        var previousFieldOfView = lens.Camera.FieldOfView;
        game.MovePointer(centre);
        game.PressPointer();
        game.Touch(1, centre + new Vector2(100, 0));
        game.Advance(0.1);
        game.Touch(1, centre + new Vector2(150, 0));
        game.Advance(0.1);
        game.LiftFinger(1);
        game.ReleasePointer();
        game.Advance(2);
        Assert.Equal(previousFieldOfView / 1.5f, lens.Camera.FieldOfView, tolerance: 0.5f);
        Assert.True(TankViewerControlleruUI.Instance.IsOpen);
    }

    [Theory]
    [InlineData(2.4, 3)]
    [InlineData(2.6, 2)]
    public void Remaining_time_of_an_interrupted_burst_is_a_whole_number_of_seconds(double heldSeconds, float remainingSeconds)
    {
        using var game = OpenHangar(coins: 100);
        ShowRoomWeapon.Instance!.ShowWeapon(Tanks.Mosquito.DefaultPrimaryWeapon);
        game.Advance(1);
        var weapon = GarageManager.Instance!.ShownWeapon!.Weapon;
        weapon.IsBurstFire = true;
        weapon.BurstFireDuration = 5;
        weapon.MinimumBurstFireDuration = 1;
        weapon.SetupInGarage();
        GarageManager.Instance!.StartTestFire();
        game.Advance(heldSeconds);
        GarageManager.Instance!.StopTestFire();
        game.Advance(0.1);
        Assert.Equal(remainingSeconds, weapon.GetRemainingTimeToContinuousFire());
    }

    [Fact]
    public void Cannon_fires_in_the_showroom_at_its_real_rate_until_released()
    {
        using var game = OpenHangar(coins: 60_000);
        var cannonUpgrade = UpgradableItem.Load(TankUpgradeEnum.Weapon, _mosquitoId, Tanks.Mosquito.DefaultPrimaryWeapon);
        ShowRoomWeapon.Instance!.ShowWeapon(cannonUpgrade.Id);
        game.Advance(1);
        var shotCount = 0;
        game.Press(Key.Space);
        for (var i = 0; i < 600; i++) AdvanceFrame();
        Assert.InRange(shotCount, 33, 35); // 200 shots per minute
        game.Release(Key.Space);
        shotCount = 0;
        for (var i = 0; i < 60; i++) AdvanceFrame();
        Assert.Equal(0, shotCount);

        while (cannonUpgrade.Level < 10 && cannonUpgrade.TryStartUpgrade()) cannonUpgrade.TryFinish(cannonUpgrade.Timer.EndTime);
        GarageManager.Instance!.StartTestFire();
        for (var i = 0; i < 600; i++) AdvanceFrame();
        var expectedShots = UserSettings.Instance.OwnedWeapons.GetSettings(cannonUpgrade.Id).ShotsPerMinute / 6;
        Assert.InRange(expectedShots, 37, 100);
        Assert.InRange(shotCount, expectedShots - 2, expectedShots + 1);

        void AdvanceFrame()
        {
            var wasReloading = GarageManager.Instance!.ShownWeapon!.Progress < 0.5f;
            game.Advance(1 / 60.0);
            if (!wasReloading && GarageManager.Instance.ShownWeapon.Progress < 0.5f) shotCount++;
        }
    }
}
