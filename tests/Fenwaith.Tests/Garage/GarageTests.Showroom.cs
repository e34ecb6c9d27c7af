using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed partial class GarageTests
{
    [Fact]
    public void Click_in_the_showroom_selects_an_owned_vehicle_or_leads_back()
    {
        using var game = Open(coins: 12_000);
        TankViewerControlleruUI.Instance!.ShowTank(_mosquito);
        game.Advance(1);
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        game.Advance(1);
        Assert.Equal(Tanks.Hawker.Name, TankViewerControlleruUI.Instance.View.ItemName.Text);
        Tap(way: 300);
        Assert.True(TankViewerControlleruUI.Instance.ShowNow); // dragging turns the vehicle
        Tap(way: 0, height: 0.15f);
        Assert.True(TankViewerControlleruUI.Instance.ShowNow); // a click on the floor does nothing
        Tap(way: 0);
        Assert.True(PanelSelectorInfouUI.Instance!.ShowNow);
        Assert.True(GarageShop.TryBuyTank(_hawker));
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        game.Advance(2);
        Tap(way: 0);
        Assert.Equal((_hawker, false), (UserSettings.Instance.SelectedTankId, TankViewerControlleruUI.Instance.ShowNow));

        TankViewerControlleruUI.Instance.ShowTank(_hawker); // as after a purchase in the shop
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(MenuManager.Instance!.IsHangarUncovered);
        PanelSelectorInfouUI.Instance.ShowInGarage(_hawker);
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(PanelSelectorInfouUI.Instance.ShowNow);

        game.Advance(2);
        Tap(way: 0, height: 0.15f);
        Assert.True(PanelSelectorInfouUI.Instance.ShowNow); // a click on the floor does nothing
        game.MovePointer(default);
        game.Advance(1);
        var thing = PanelSelectorInfouUI.Instance.Node.Find("Thing")!.Get<Button>()!;
        Widgets.PressButton(thing, Key.Enter, isFiltered: false); // with the keyboard, players can't click beside the vehicle
        Assert.True(MenuManager.Instance.IsHangarUncovered);

        void Tap(float way, float height = 0.5f)
        {
            game.MovePointer(new(Screen.Width / 2f, Screen.Height * height));
            game.PressPointer();
            game.Advance(0.1);
            game.MovePointer(new(Screen.Width / 2f + way, Screen.Height * height));
            game.Advance(0.1);
            game.ReleasePointer();
            game.Advance(1);
        }
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Fireworks_start_two_seconds_after_a_purchase_unless_the_player_moved_on(bool isTaken, bool isHeard)
    {
        using var game = Open(coins: 12_000);
        PanelSelectorInfouUI.Instance!.ShowInGarage(_hawker);
        PanelSelectorInfouUI.Instance.OnClickBuy();
        var crackle = GarageManager.Instance!.Fireworks.Get<Speaker>()!;
        game.Advance(1.8);
        Assert.False(crackle.Node.IsOn); // the fireworks and their sound start together
        if (isTaken) TankViewerControlleruUI.Instance!.OnClickSelectLabel();
        game.Advance(0.4);
        Assert.Equal(isHeard, crackle.IsPlaying);
    }

    [Fact]
    public void Each_purchase_has_its_own_fireworks()
    {
        using var game = Open(coins: 72_000);
        Buy(_hawker);
        game.Advance(1);
        TankViewerControlleruUI.Instance!.OnClickSelectLabel();
        Buy(CameraMovementPaths.Instance!.CurrentGarage.Points[2].TankID);
        game.Advance(1.5);
        Assert.False(GarageManager.Instance!.Fireworks.IsOn); // by now the fireworks of the first purchase would have started
        game.Advance(0.6);
        Assert.True(GarageManager.Instance.Fireworks.IsOn);

        static void Buy(int tankId)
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
        using var game = Open();
        game.Resize(width, height);
        var hangar = GarageManager.Instance!;
        foreach (var tank in new[] { Tanks.Hornet, Tanks.Seth, Tanks.Rapier, Tanks.Draco, Tanks.Triton, Tanks.Lucipher })
        {
            TankViewerControlleruUI.Instance!.ShowTank(tank.GetTankID());
            game.Advance(1);
            var vehicle = StaticModel.Merge(hangar.VehiclePlace.Find(tank.Name)!.Find("Body")!, isPlain: false);
            for (var side = 0; side < 8; side++)
            {
                hangar.showRoomRotator.Drag(new(0.25f, 0));
                game.Advance(0.05);
                var seen = vehicle.Vertices.Select(static corner => Scenes.MainCamera!.ToView(corner.Position)).ToArray();
                Assert.True(seen.All(static at => at is { X: > 0 and < 1, Y: > 0 and < 1 }), $"{tank.Name} is cut off");
            }
        }
    }

    [Fact]
    public void Missing_coins_fit_on_the_purchase_button_in_Russian()
    {
        using var game = Open();
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        new TankUpgrades(Tanks.Zephyr.GetTankID()).PurchaseTank(); // unlocks SETH
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        TankViewerControlleruUI.Instance!.ShowTank(Tanks.Seth.GetTankID());
        game.Advance(1.5);
        var offer = TankViewerControlleruUI.Instance.View.Offer;
        Assert.True(offer.FullPriceRow.IsOn); // the player may buy it, but doesn't have enough coins
        Assert.InRange(offer.Price.Node.Area.Corner(2).X, 0, offer.Button.Area.Corner(2).X - 20);
    }

    [Fact]
    public void Pinching_zooms_in_the_showroom_without_selecting_the_vehicle()
    {
        using var game = Open(coins: 1_000);
        TankViewerControlleruUI.Instance!.ShowTank(_mosquito);
        game.Advance(2);
        var middle = new Vector2(Screen.Width / 2f, Screen.Height / 2f);
        var lens = GarageManager.Instance!.pathsManager.Lens;
        var before = lens.Camera.FieldOfView;
        game.MovePointer(middle);
        game.PressPointer();
        game.Touch(1, middle + new Vector2(100, 0));
        game.Advance(0.1);
        game.Touch(1, middle + new Vector2(150, 0));
        game.Advance(0.1);
        game.LiftFinger(1);
        game.ReleasePointer();
        game.Advance(2);
        Assert.Equal(before / 1.5f, lens.Camera.FieldOfView, tolerance: 0.5f);
        Assert.True(TankViewerControlleruUI.Instance.ShowNow);
    }

    [Theory]
    [InlineData(2.4, 3)]
    [InlineData(2.6, 2)]
    public void Interrupted_burst_leaves_a_whole_number_of_seconds(double held, float left)
    {
        using var game = Open(coins: 100);
        ShowRoomWeapon.Instance!.ShowWeapon(Tanks.Mosquito.DefaultPrimaryWeapon);
        game.Advance(1);
        var weapon = GarageManager.Instance!.ShownWeapon!.Weapon;
        weapon.IsBurstFire = true;
        weapon.BurstFireDuration = 5;
        weapon.MinimumBurstFireDuration = 1;
        weapon.SetupInGarage();
        ShowroomPage.StartTestFire();
        game.Advance(held);
        ShowroomPage.StopTestFire();
        game.Advance(0.1);
        Assert.Equal(left, weapon.GetRemainingTimeToContinuousFire());
    }

    [Fact]
    public void Cannon_fires_in_the_showroom_at_its_real_rate_until_released()
    {
        using var game = Open(coins: 60_000);
        var cannon = new UpgradableItem(TankUpgradeEnum.Weapon, _mosquito, Tanks.Mosquito.DefaultPrimaryWeapon);
        ShowRoomWeapon.Instance!.ShowWeapon(cannon.Id);
        game.Advance(1);
        var shots = 0;
        game.Press(Key.Space);
        for (var i = 0; i < 600; i++) Step();
        Assert.InRange(shots, 33, 35); // 200 shots per minute
        game.Release(Key.Space);
        shots = 0;
        for (var i = 0; i < 60; i++) Step();
        Assert.Equal(0, shots);

        while (cannon.Level < 10 && cannon.TryStart()) cannon.Finish(cannon.EndsAt);
        ShowroomPage.StartTestFire();
        for (var i = 0; i < 600; i++) Step();
        var upgraded = WeaponManager.Instance.GetCurrentWeaponSettingsById(cannon.Id).ShotsPerMinute / 6;
        Assert.InRange(upgraded, 37, 100);
        Assert.InRange(shots, upgraded - 2, upgraded + 1);

        void Step()
        {
            var wasLoading = GarageManager.Instance!.ShownWeapon!.Progress < 0.5f;
            game.Advance(1 / 60.0);
            if (!wasLoading && GarageManager.Instance.ShownWeapon.Progress < 0.5f) shots++;
        }
    }
}
