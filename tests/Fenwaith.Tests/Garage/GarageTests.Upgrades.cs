using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed partial class GarageTests
{
    private static GarageShop CreateShop() => new(UserSettings.Instance, UserManager.Instance.Wallet, CameraMovementPaths.Instance!);

    /// <summary>Returns the shield upgrade, which is read from the profile again on each call.</summary>
    private static UpgradableItem GetShieldUpgrade() => UpgradableItem.Load(TankUpgradeEnum.Shield, _mosquitoId, cannonId: 0);

    [Fact]
    public void Upgrade_level_is_paid_for_and_granted_exactly_once()
    {
        using var game = OpenHangar(coins: 5_000, golds: 50);
        var displayedUpgrade = GetShieldUpgrade();
        Assert.True(displayedUpgrade.TryStartUpgrade());
        var coins = UserSettings.Instance.Coins;
        var endTime = GetShieldUpgrade().Timer.EndTime;
        Assert.False(displayedUpgrade.TryStartUpgrade()); // the player clicks again before the page is updated
        Assert.False(GetShieldUpgrade().TryStartUpgrade());
        Assert.Equal(coins, UserSettings.Instance.Coins);

        Clock.Local = endTime!.Value; // the upgrade finishes by itself, just as the player tries to finish it with a video and with gold
        Assert.True(GetShieldUpgrade().TryCompleteUpgrade());
        Assert.False(GetShieldUpgrade().TryFinish(endTime));
        Assert.False(GetShieldUpgrade().TryFinishForGold());
        Assert.Equal((1, 50, false), (GetShieldUpgrade().Level, UserSettings.Instance.Golds, GetShieldUpgrade().IsUpgrading));

        Assert.True(GetShieldUpgrade().TryStartUpgrade());
        Assert.False(GetShieldUpgrade().TryFinish(endTime)); // refused, because the player watched the video for the previous upgrade
        UserManager.Instance.Wallet.SetStartBalance(0, 0);
        Assert.False(GetShieldUpgrade().TryFinishForGold());
        Assert.Equal((1, true), (GetShieldUpgrade().Level, GetShieldUpgrade().IsUpgrading));

        Clock.Local -= TimeSpan.FromDays(300); // setting the clock back can't make an upgrade take longer than its full duration
        var duration = GetShieldUpgrade().Timer.Duration;
        Assert.InRange(GetShieldUpgrade().Timer.TimeLeft, duration - TimeSpan.FromSeconds(1), duration);
        Clock.Local += duration;
        Assert.True(GetShieldUpgrade().TryCompleteUpgrade());
        Assert.Equal(2, GetShieldUpgrade().Level);
    }

    [Fact]
    public void Finished_upgrade_plays_a_sound_and_the_page_moves_to_the_next_stage()
    {
        using var game = OpenHangar(coins: 500_000, golds: 50);
        for (var level = 1; level < UpgradableItem.LevelsPerStage; level++) FinishLevel();
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        game.Advance(0.5);
        Assert.True(GetShieldUpgrade().TryStartUpgrade());
        game.Advance(1);
        Clock.Local = GetShieldUpgrade().Timer.EndTime!.Value;
        game.Advance(0.1);
        Assert.True(UpgradeuUI.Instance.UpgradeDoneAudio.IsPlaying);
        Assert.Equal((UpgradableItem.LevelsPerStage, 1), (GetShieldUpgrade().Level, CameraPointController.Instance!.Index));
        Assert.True(UpgradeuUI.Instance.Offer.Button.IsOn); // this button opens the next upgrade stage

        Assert.True(GetShieldUpgrade().TryUnlockStage(2));
        Assert.True(GetShieldUpgrade().TryStartUpgrade());
        for (var i = 0; i < Scenes.Root.ChildCount; i++) Scenes.Root.Child(i).Destroy(); // the player enters a battle in the meantime
        game.Advance(0.1);
        Clock.Local = GetShieldUpgrade().Timer.EndTime!.Value;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.2);
        Assert.True(UpgradeuUI.Instance.UpgradeDoneAudio.IsPlaying);
        Assert.Equal(UpgradableItem.LevelsPerStage + 1, GetShieldUpgrade().Level);

        static void FinishLevel()
        {
            Assert.True(GetShieldUpgrade().TryStartUpgrade());
            Assert.True(GetShieldUpgrade().TryFinish(GetShieldUpgrade().Timer.EndTime));
        }
    }

    /// <summary>The profile from the other device arrives while the upgrade page is open on this one.</summary>
    [Fact]
    public void Upgrade_page_follows_a_vehicle_change_made_on_another_device()
    {
        using var game = OpenHangar(coins: 500_000);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
        game.Advance(0.5);
        new TankUpgrades(Tanks.Firefly.GetTankID()).PurchaseTank();
        UserSettings.Instance.SelectedTankId = Tanks.Firefly.GetTankID();
        game.Advance(0.5);
        Assert.Equal(Tanks.Firefly.DefaultPrimaryWeapon, CameraPointController.Instance!.ActualWeaponID);
    }

    /// <summary>If the page showed the cannon that the player has viewed last, clicking "Upgrade" would buy that cannon.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Upgrade_page_opens_with_the_vehicles_own_cannon_after_viewing_another(bool isCannonEquipped)
    {
        using var game = OpenHangar(coins: 1_000_000);
        new TankUpgrades(Tanks.Lucipher.GetTankID()).PurchaseTank();
        UserSettings.Instance.SelectedTankId = Tanks.Lucipher.GetTankID();
        if (!isCannonEquipped) CannonMount.OfSelectedVehicle.Remove();
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
        UpgradeuUI.Instance.SwitchItem(-1);
        UpgradeuUI.Instance.Close();
        UpgradeuUI.Instance.Open(TankUpgradeEnum.Weapon);
        Assert.Equal(Tanks.Lucipher.DefaultPrimaryWeapon, CameraPointController.Instance!.ActualWeaponID);
    }

    [Fact]
    public void Nothing_more_is_sold_for_a_fully_upgraded_elite_vehicle()
    {
        using var game = OpenHangar(coins: 1_000_000);
        var eliteVehicleId = Tanks.RavenELITE.GetTankID();
        new TankUpgrades(eliteVehicleId).PurchaseTank();
        UserSettings.Instance.SelectedTankId = eliteVehicleId;
        foreach (var upgradeType in _upgradeTypes.Except([TankUpgradeEnum.Weapon]))
        {
            UpgradeuUI.Instance!.Open(upgradeType);
            for (var stage = UpgradableItem.StageCount; stage > 0; stage--)
            {
                UpgradeuUI.Instance.Offer.Press();
                Assert.False(UpgradableItem.Load(upgradeType, eliteVehicleId, cannonId: 0).TryUnlockStage(stage));
                UpgradeuUI.Instance.SwitchItem(-1);
            }
        }
        Assert.Equal(1_000_000, UserManager.Instance.Wallet.Coins);
    }

    [Theory]
    [InlineData(50, false)]
    [InlineData(0, true)]
    public void Free_video_finish_is_offered_only_to_players_without_enough_gold(int golds, bool isOfferedForFree)
    {
        using var game = OpenHangar(coins: 5_000, golds: golds);
        ExternalServices.Videos = new TrialVideos();
        Assert.True(GetShieldUpgrade().TryStartUpgrade());
        while (!GetShieldUpgrade().Timer.CanFinishWithVideo) Clock.Local = Clock.Local.AddSeconds(1);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        game.Advance(0.1);
        Assert.Equal(
            isOfferedForFree, UpgradeuUI.Instance.Offer.ActionLabel.Text.Contains(UiText.ForFree.English, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("2027-03-28 01:59:30", "Europe/Berlin")]
    [InlineData("2027-10-31 01:59:50", "Europe/Berlin")]
    [InlineData("2027-06-01 12:00:00", "Asia/Tokyo")]
    [InlineData("2027-10-31 01:59:50", "Europe/Berlin", "Europe/Dublin")] // Ireland defines summer time as its standard time
    public void Upgrade_duration_is_unaffected_by_daylight_saving_time_and_time_zones(
        string startTime, string endTimeZone, string startTimeZone = "Europe/Berlin")
    {
        using var game = OpenHangar(coins: 5_000);
        using var timeZoneOverride = new TimeZoneOverride(startTimeZone);
        Clock.Local = DateTime.Parse(startTime, CultureInfo.InvariantCulture);
        var startTimeUtc = Clock.Utc;
        Assert.True(GetShieldUpgrade().TryStartUpgrade());
        var duration = GetShieldUpgrade().Timer.Duration;
        Assert.InRange(GetShieldUpgrade().Timer.TimeLeft, duration - TimeSpan.FromSeconds(1), duration);
        TimeZoneOverride.SetTimeZone(endTimeZone);
        Clock.Local = (startTimeUtc + duration - TimeSpan.FromSeconds(10)).ToLocalTime();
        Assert.InRange(GetShieldUpgrade().Timer.TimeLeft, TimeSpan.FromSeconds(9), TimeSpan.FromSeconds(10));
        Assert.False(GetShieldUpgrade().TryCompleteUpgrade());
        game.Advance(10);
        Assert.Equal(1, GetShieldUpgrade().Level);
    }

    [Fact]
    public void Upgrade_from_an_older_profile_continues()
    {
        using var game = OpenHangar(coins: 100);
        Clock.Local = new(2027, 6, 1); // avoids the night in which daylight saving time ends, when two o'clock is ambiguous
        var endTime = Clock.Local + TimeSpan.FromSeconds(20);
        var storedEndTime = endTime.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        UserSettings.Instance.daoManager.WriteString($"{_mosquitoId}utlt_k14", storedEndTime);
        var shieldUpgrade = GetShieldUpgrade();
        Assert.InRange(shieldUpgrade.Timer.TimeLeft, TimeSpan.FromSeconds(19), TimeSpan.FromSeconds(20));
        Assert.InRange(shieldUpgrade.ReloadFromProfile().Timer.TimeLeft, TimeSpan.FromSeconds(19), TimeSpan.FromSeconds(20));
    }
}
