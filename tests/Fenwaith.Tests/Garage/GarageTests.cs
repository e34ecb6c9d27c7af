using System.IO;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class GarageTests
{
    private static readonly int _mosquito = Tanks.Mosquito.GetTankID(), _hawker = Tanks.Hawker.GetTankID();
    private static readonly TankUpgradeEnum[] _kinds =
        [TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    private static GameHost Open(string? folder = null, int coins = 0, int golds = 0)
    {
        var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly], DataFolder = folder });
        var settings = UserSettings.Instance;
        settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        if (coins > 0) UserManager.Instance.BeginWith(coins, golds); // a new player has his starting values by now
        if (coins > 0) new TankUpgrades(_mosquito).PurchaseTank();
        return game;
    }

    [Fact]
    public void What_a_player_buys_upgrades_and_mounts_goes_into_battle_as_shown_and_is_there_after_a_restart()
    {
        var folder = Directory.CreateTempSubdirectory("garage").FullName;
        var cannon = Tanks.Mosquito.DefaultPrimaryWeapon;
        string shown;
        using (var game = Open(folder, coins: 60_000, golds: 100))
        {
            PanelSelectorInfouUI.Instance!.ShowAt(_hawker);
            Press(game, Key.Enter); // buys it
            Assert.True(TankViewerControlleruUI.Instance!.ShowNow);
            Press(game, Key.Enter); // takes it along
            Assert.Equal(_hawker, UserSettings.Instance.SelectedTankId);
            Assert.Equal(48_000, UserSettings.Instance.Coins);

            foreach (var kind in _kinds)
            {
                UpgradeuUI.Instance!.Open(kind);
                Press(game, Key.Enter);
                Assert.True(Subject(kind).IsRunning);
            }
            Press(game, Key.Enter); // gold ends the last one
            Assert.Equal((1, false), (Subject(TankUpgradeEnum.Range).Level, Subject(TankUpgradeEnum.Range).IsRunning));
            Clock.Local += TimeSpan.FromHours(1);
            game.Advance(1);
            Assert.All(_kinds[..^1], kind => Assert.Equal(1, Subject(kind).Level)); // time has ended the others

            UpgradeuUI.Instance!.ShowWeapon(cannon);
            UpgradeuUI.Instance.OnClickEquip();
            game.Advance(0.5);
            Press(game, Key.Enter); // the other vehicle may lose it
            Assert.Equal(cannon, TankManager.Instance.GetCannonId(_hawker));
            Assert.Equal(-1, TankManager.Instance.GetCannonId(_mosquito));

            UpgradeuUI.Instance.OnClickWeaponShowRoom();
            game.Advance(0.5);
            game.Press(Key.Space); // tries it out
            game.Advance(0.2);
            Assert.True(GarageManager.Instance!.Shown!.Progress < 1);
            game.Release(Key.Space);

            for (var level = 2; level <= 4; level++) // a better vehicle may have boosters
                foreach (var kind in _kinds)
                {
                    Assert.True(Subject(kind).TryStart());
                    Assert.True(Subject(kind).Finish(Subject(kind).Ends));
                }
            BoosterSlotPaneluUI.Instance!.Open(SlotId.slot02);
            Press(game, Key.Enter); // buys and equips the first one
            Assert.Equal(BoosterId.Armor1, new BoosterManagerUUI(_hawker).Slot2Booster.Id);
            shown = Figures(_hawker);
        }
        using (var game = Open(folder))
        {
            Assert.Equal(shown, Figures(UserSettings.Instance.SelectedTankId));

            BottomPanelController.StartTutorial(); // the nearest way to a vehicle on a map
            game.Advance(1);
            var own = GameManager.Instance!.GetMyTankController()!;
            var vehicle = TankManager.Instance.GetCurrentTankSettingsById(_hawker);
            Assert.Equal((_hawker, vehicle.shieldHP, (float)vehicle.MaxSpeed), (own.TankId, (int)own.MaxHP, own.maxSpeed));
            var mounted = WeaponManager.Instance.GetCurrentWeaponSettingsById(cannon);
            Assert.Equal(mounted.ShotsPerMinute, own.WeaponHubs[0].weapon!.shotsPerMinute);
            Assert.Equal(BoosterId.Armor1, new BoosterManagerUUI(_hawker).Slot2Booster.Id); // kept for a real battle
        }
        Directory.Delete(folder, recursive: true);

        static UpgradeSubject Subject(TankUpgradeEnum kind) => new(kind, _hawker, TankManager.Instance.GetCannonId(_hawker));

        static string Figures(int vehicle) => string.Join(' ', VehicleFigures.Of(vehicle).Select(static figure => figure.Text));
    }

    private static void Press(GameHost game, Key key)
    {
        game.Advance(1.1); // what is new takes no key at once
        game.Press(key);
        game.Advance(0.1);
        game.Release(key);
        game.Advance(0.3);
    }

    [Fact]
    public void A_booster_shines_for_a_moment_when_it_is_chosen_and_the_first_one_once_the_page_has_come()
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
            return [.. Enumerable.Range(0, page.Entries.Count).Where(i => page.Entries[i].BoosterEmitter.Get<Emitter>()!.IsPlaying)];
        }
    }

    [Fact]
    public void Each_level_is_paid_once_and_comes_once_whatever_ends_it()
    {
        using var game = Open(coins: 5_000, golds: 50);
        var (first, second) = (Subject(), Subject()); // two clicks see the same state
        Assert.True(first.TryStart());
        var coins = UserSettings.Instance.Coins;
        var ends = Subject().Ends;
        Assert.False(Subject().TryStart());
        Assert.Equal(coins, UserSettings.Instance.Coins);

        Clock.Local = ends; // its time comes in the moment in which a video ends and gold is paid
        Assert.True(Subject().Complete());
        Assert.False(Subject().Finish(ends));
        Assert.False(Subject().TryFinishForGold());
        Assert.Equal((1, 50, false), (Subject().Level, UserSettings.Instance.Golds, Subject().IsRunning));

        Assert.True(Subject().TryStart());
        Assert.False(Subject().Finish(ends)); // the video was for another upgrade
        UserManager.Instance.BeginWith(0, 0);
        Assert.False(Subject().TryFinishForGold());
        Assert.Equal((1, true), (Subject().Level, Subject().IsRunning));

        Clock.Local -= TimeSpan.FromDays(300); // set back: it takes its whole time once more, and no longer
        var duration = Subject().Duration;
        Assert.InRange(Subject().Left, duration - TimeSpan.FromSeconds(1), duration);
        Clock.Local += duration;
        Assert.True(Subject().Complete());
        Assert.Equal(2, Subject().Level);

        static UpgradeSubject Subject() => new(TankUpgradeEnum.Shield, _mosquito, cannonId: 0);
    }

    [Fact]
    public void An_upgrade_that_ends_by_the_clock_is_heard_and_the_page_goes_on_to_the_next_stage()
    {
        using var game = Open(coins: 500_000, golds: 50);
        for (var level = 1; level < UpgradeSubject.LevelsOfStage; level++) Finish();
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        game.Advance(0.5);
        Assert.True(Subject().TryStart());
        game.Advance(1);
        Clock.Local = Subject().Ends;
        game.Advance(0.1);
        Assert.True(UpgradeuUI.Instance.UpgradeDoneAudio.IsPlaying);
        Assert.Equal((UpgradeSubject.LevelsOfStage, 1), (Subject().Level, CameraPointController.Instance!.Index));
        Assert.True(UpgradeuUI.Instance.Offer.Button.IsOn); // to open the next stage

        Assert.True(Subject().TryOpen(2));
        Assert.True(Subject().TryStart());
        for (var i = 0; i < Scenes.Root.ChildCount; i++) Scenes.Root.Child(i).Destroy(); // he fights meanwhile
        game.Advance(0.1);
        Clock.Local = Subject().Ends;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.2);
        Assert.True(UpgradeuUI.Instance.UpgradeDoneAudio.IsPlaying);
        Assert.Equal(UpgradeSubject.LevelsOfStage + 1, Subject().Level);

        static UpgradeSubject Subject() => new(TankUpgradeEnum.Shield, _mosquito, cannonId: 0);

        static void Finish()
        {
            Assert.True(Subject().TryStart());
            Assert.True(Subject().Finish(Subject().Ends));
        }
    }

    [Theory]
    [InlineData("2027-03-28 01:59:30", "Europe/Berlin")]
    [InlineData("2027-10-31 01:59:50", "Europe/Berlin")]
    [InlineData("2027-06-01 12:00:00", "Asia/Tokyo")]
    public void An_upgrade_takes_its_time_whatever_happens_to_the_clocks_meanwhile(string begun, string continued)
    {
        using var game = Open(coins: 5_000);
        using var zone = new Zone("Europe/Berlin");
        Clock.Local = DateTime.Parse(begun, CultureInfo.InvariantCulture);
        var moment = Clock.Utc;
        Assert.True(Subject().TryStart());
        var duration = Subject().Duration;
        Assert.InRange(Subject().Left, duration - TimeSpan.FromSeconds(1), duration);
        Zone.Change(continued);
        Clock.Local = (moment + duration - TimeSpan.FromSeconds(10)).ToLocalTime();
        Assert.InRange(Subject().Left, TimeSpan.FromSeconds(9), TimeSpan.FromSeconds(10));
        Assert.False(Subject().Complete());
        game.Advance(10);
        Assert.Equal(1, Subject().Level);

        static UpgradeSubject Subject() => new(TankUpgradeEnum.Shield, _mosquito, cannonId: 0);
    }

    [Fact]
    public void An_upgrade_of_an_older_profile_goes_on()
    {
        using var game = Open(coins: 100);
        Clock.Local = new(2027, 6, 1); // in the night when summer time ends, nobody knows which two o'clock it was
        var ends = Clock.Local + TimeSpan.FromSeconds(20);
        var stored = ends.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        UserSettings.Instance.daoManager.WriteString($"{_mosquito}utlt_k14", stored);
        var shield = new UpgradeSubject(TankUpgradeEnum.Shield, _mosquito, cannonId: 0);
        Assert.InRange(shield.Left, TimeSpan.FromSeconds(19), TimeSpan.FromSeconds(20));
        Assert.InRange(shield.Now().Left, TimeSpan.FromSeconds(19), TimeSpan.FromSeconds(20));
    }

    [Fact]
    public void A_garage_opens_before_the_vehicle_in_use()
    {
        using var game = Open(coins: 1000);
        UserSettings.Instance.SelectedTankId = _hawker;
        TankSelectorController.Instance!.ShowPanel();
        game.Advance(0.5);
        TankSelectorController.OnClickGarage(CameraMovementPaths.Instance!.GarageOf(_hawker)!.Value);
        Assert.Equal(_hawker, CameraMovementPaths.Instance.GetActualDroneID());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_double_click_does_what_one_click_does(bool isByKey)
    {
        using var game = Open(coins: 5_000, golds: 50);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        Twice(UpgradeuUI.Instance.Offer.Button); // begins an upgrade, and then offers to end it for gold
        Assert.True(new UpgradeSubject(TankUpgradeEnum.Shield, _mosquito, cannonId: 0).IsRunning);
        Assert.Equal(50, UserManager.Instance.Golds);

        TankSelectorController.Instance!.ShowPanel();
        new TankUpgrades(_hawker).PurchaseTank();
        if (!isByKey)
        {
            Twice(Scenes.Find(Words.SandGarage.Name)!); // the vehicle that comes under the pointer is not taken
            Assert.Equal((true, _mosquito), (PanelSelectorInfouUI.Instance!.ShowNow, UserSettings.Instance.SelectedTankId));
        }
        PanelSelectorInfouUI.Instance!.ShowAt(_hawker);
        Twice(PanelSelectorInfouUI.Instance.Offer.Button); // Play comes where it was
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

    /// <summary>Pixels that the hand moves while it holds a vehicle that is owned, and whether that takes it.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(6, -8, true)]
    [InlineData(0, -200, false)]
    [InlineData(40, 0, false)]
    public void Only_a_still_hand_takes_a_vehicle(float x, float y, bool isTaken)
    {
        using var game = Open(coins: 5_000);
        new TankUpgrades(_hawker).PurchaseTank();
        PanelSelectorInfouUI.Instance!.ShowAt(_hawker);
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
    public void Nothing_is_sold_twice_too_early_or_on_credit()
    {
        using var game = Open(coins: 12_000);
        Assert.False(GarageShop.TryBuyTank(Tanks.Stinger.GetTankID())); // the one before it comes first
        Assert.False(GarageShop.TryBuyTank(Tanks.GremlinELITE.GetTankID()));
        Assert.True(GarageShop.TryBuyTank(_hawker));
        Assert.False(GarageShop.TryBuyTank(_hawker));
        Assert.False(GarageShop.TryBuyTank(Tanks.Reaper.GetTankID()));
        var shield = new UpgradeSubject(TankUpgradeEnum.Shield, _hawker, cannonId: 0);
        Assert.False(shield.TryOpen(2));
        Assert.False(shield.TryStart());
        Assert.Equal(0, UserSettings.Instance.Coins);
    }

    [Fact]
    public void A_tap_in_the_showroom_takes_what_is_owned_and_leads_back_from_the_rest()
    {
        using var game = Open(coins: 12_000);
        TankViewerControlleruUI.Instance!.ShowTank(_mosquito);
        game.Advance(1);
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        game.Advance(1);
        Assert.Equal(Tanks.Hawker.Name, TankViewerControlleruUI.Instance.View.ItemName.Text);
        Tap(way: 300);
        Assert.True(TankViewerControlleruUI.Instance.ShowNow); // turned it
        Tap(way: 0);
        Assert.True(PanelSelectorInfouUI.Instance!.ShowNow);
        Assert.True(GarageShop.TryBuyTank(_hawker));
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        game.Advance(2);
        Tap(way: 0);
        Assert.Equal((_hawker, false), (UserSettings.Instance.SelectedTankId, TankViewerControlleruUI.Instance.ShowNow));

        TankViewerControlleruUI.Instance.ShowTank(_hawker); // as after a purchase in the shop
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(MenuManager.Instance!.IsHangarFree);
        PanelSelectorInfouUI.Instance.ShowAt(_hawker);
        TankViewerControlleruUI.Instance.ShowTank(_hawker);
        TankViewerControlleruUI.Instance.GoBack();
        Assert.True(PanelSelectorInfouUI.Instance.ShowNow);

        void Tap(float way)
        {
            game.MovePointer(new(Screen.Width / 2f, Screen.Height / 3f));
            game.PressPointer();
            game.Advance(0.1);
            game.MovePointer(new(Screen.Width / 2f + way, Screen.Height / 3f));
            game.Advance(0.1);
            game.ReleasePointer();
            game.Advance(1);
        }
    }

    [Fact]
    public void Two_fingers_bring_a_vehicle_nearer_and_take_nothing()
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
        game.Lift(1);
        game.ReleasePointer();
        game.Advance(2);
        Assert.Equal(before / 1.5f, lens.Camera.FieldOfView, tolerance: 0.5f);
        Assert.True(TankViewerControlleruUI.Instance.ShowNow);
    }

    [Theory]
    [InlineData(2.4, 3)]
    [InlineData(2.6, 2)]
    public void A_burst_that_is_let_go_leaves_whole_seconds(double held, float left)
    {
        using var game = Open(coins: 100);
        ShowRoomWeapon.Instance!.ShowWeapon(Tanks.Mosquito.DefaultPrimaryWeapon);
        game.Advance(1);
        var weapon = GarageManager.Instance!.Shown!.Weapon;
        weapon.IsBurstFire = true;
        weapon.BurstFireDuration = 5;
        weapon.MinimumBurstFireDuration = 1;
        weapon.SetupOnBench();
        ShowroomPage.StartTestFire();
        game.Advance(held);
        ShowroomPage.StopTestFire();
        game.Advance(0.1);
        Assert.Equal(left, weapon.GetRemainingTimeToContinuousFire());
    }

    [Fact]
    public void A_cannon_fires_in_the_showroom_as_fast_as_in_battle_and_stops_when_it_is_let_go()
    {
        using var game = Open(coins: 60_000);
        var cannon = new UpgradeSubject(TankUpgradeEnum.Weapon, _mosquito, Tanks.Mosquito.DefaultPrimaryWeapon);
        ShowRoomWeapon.Instance!.ShowWeapon(cannon.Id);
        game.Advance(1);
        var shots = 0;
        ShowroomPage.StartTestFire();
        for (var i = 0; i < 600; i++) Step();
        Assert.InRange(shots, 33, 35); // 200 a minute
        ShowroomPage.StopTestFire();
        shots = 0;
        for (var i = 0; i < 60; i++) Step();
        Assert.Equal(0, shots);

        while (cannon.Level < 10 && cannon.TryStart()) cannon.Finish(cannon.Ends);
        ShowroomPage.StartTestFire();
        for (var i = 0; i < 600; i++) Step();
        var upgraded = WeaponManager.Instance.GetCurrentWeaponSettingsById(cannon.Id).ShotsPerMinute / 6;
        Assert.InRange(upgraded, 37, 100);
        Assert.InRange(shots, upgraded - 2, upgraded + 1);

        void Step()
        {
            var wasLoading = GarageManager.Instance!.Shown!.Progress < 0.5f;
            game.Advance(1 / 60.0);
            if (!wasLoading && GarageManager.Instance.Shown.Progress < 0.5f) shots++;
        }
    }

    [Fact]
    public void Whoever_owns_all_vehicles_compares_two_of_them()
    {
        using var game = Open(coins: 100);
        foreach (var tank in Tanks.ForPlayers) new TankUpgrades(tank.GetTankID()).PurchaseTank();
        VehicleInfoDynauUI.Instance!.ShowPanel();
        game.Advance(0.5);
        var own = VehicleInfoDynauUI.Instance.Selected.TankName.Text;
        var other = VehicleInfoDynauUI.Instance.Compared.TankName.Text;
        Assert.Equal([own, other], Tanks.ForPlayers.Select(static tank => tank.Name).Intersect([own, other]));

        game.Advance(4); // the light behind them is out
        VehicleInfoDynauUI.Instance.Compare(Tanks.Firefly.GetTankID());
        game.Advance(0.1);
        Assert.False(VehicleInfoDynauUI.Instance.Selected.Shine.Get<Emitter>()!.IsPlaying);
        Assert.True(VehicleInfoDynauUI.Instance.Compared.Shine.Get<Emitter>()!.IsPlaying);
    }

    [Fact]
    public void A_vehicle_without_a_cannon_is_led_to_its_own()
    {
        using var game = Open(coins: 100);
        GarageShop.Unequip();
        BottomPanelController.Instance!.OnClickPlayButton();
        Press(game, Key.Enter); // chooses one
        Assert.True(UpgradeuUI.Instance!.ShowNow);
        UpgradeuUI.Instance.OnClickEquip();
        Assert.Equal(Tanks.Mosquito.DefaultPrimaryWeapon, TankManager.Instance.GetCannonId(_mosquito));
    }
}
