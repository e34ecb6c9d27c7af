namespace Fenwaith.Game;

// Shortcuts for each announcement.
public sealed partial class AudioController
{
    // Announcements during a battle
    public void PlayStart()
    {
        Log.Info("------------PLAY----------");
        Play(Announcement.Start);
    }

    public void PlayKilledEnemy() => Play(Announcement.KilledEnemy);

    public void PlayLetsGo() => Play(Announcement.LetsGo);
    public void PlayWeAreHitLoaded() => Play(Announcement.WeAreHitLoaded);
    public void PlayEnemySightedLoaded() => Play(Announcement.EnemySightedLoaded);
    public void PlayVehicleScoreIs70Loades() => Play(Announcement.VehicleScoreIs70Loaded);

    /// <summary>Played when 60 % of the vehicle's hit points are left, not at 50 % as the name says.</summary>
    public void PlayhpLeft50() => Play(Announcement.hpLeft50);
    public void PlayhpLeft30() => Play(Announcement.hpLeft30);
    public void PlayVictory() => Play(Announcement.Victory);
    public void PlayDefeat() => Play(Announcement.Defeat);
    public void PlayVictoryWithFlag() => Play(Announcement.VictoryVoiceWithFlag);
    public void PlayDefeatWithFlag() => Play(Announcement.DefeatVoiceWithFlag);
    public void PlayAsteroidsIncoming() => Play(Announcement.AsteroidsIncoming);
    public void PlayMeteorstormIncoming() => Play(Announcement.MeteorStormIncoming);

    // Announcements about flags and bases
    public void PlayEnemyFlagStolen() => Play(Announcement.EnemyFlagStolen);
    public void PlayFriendlyFlagStolen() => Play(Announcement.FriendlyFlagStolen);
    public void PlayFlagReturned() => Play(Announcement.FlagReturned);
    public void PlayMoveFlagFromVehicleToVehicle() => Play(Announcement.MoveFlagFromVehicleToVehicle);
    public void PlayEnemyFlagCaptured() => Play(Announcement.EnemyFlagCaptured);
    public void PlayFriendFlagCaptured() => Play(Announcement.FriendFlagCaptured);
    public void PlayOurBaseStolenStart() => Play(Announcement.OurBaseStolenStart);
    public void PlayEnemyBaseStolenStart() => Play(Announcement.EnemyBaseStolenStart);

    // Announcements in menus
    public void PlayWelcome() => Play(Announcement.Welcome);
    public void PlayAccountManagement() => Play(Announcement.AccountManagement);
    public void PlayOptions() => Play(Announcement.Options);
    public void PlayThankYou() => Play(Announcement.ThankYou);
    public void PlayStatistics() => Play(Announcement.Statistics);
    public void PlayShopping() => Play(Announcement.Shopping);
    public void PlayNewAchievement() => Play(Announcement.NewAchievement);
    public void PlaySelectVehicle() => Play(Announcement.SelectVehicle);
    public void PlayCompareVehicle() => Play(Announcement.CompareVehicle);
    public void PlayScreenshotTaken() => Play(Announcement.ScreenshotTaken);
    public void PlayUpgradeComplete() => Play(Announcement.UpgradeComplete);
    public void PlayCommCenter() => Play(Announcement.CommCenter);
    public void PlayCongratulations() => Play(Announcement.Congratulations);
    public void PlaySystemMessage() => Play(Announcement.SystemMessage);
}
