using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends settings and progress when they change. Most fields are named like <see cref="ProfileKeys"/>.</summary>
internal sealed class SettingsReports(ServerRequests requests, ServerSession session, UserSettings profile)
{
    public void UploadOptions()
    {
        if (requests.IsPending(Endpoints.UploadSetup))
        {
            session.UnsentData.AddLostRequest(RetryableRequest.Setup); // sends the settings again after the current request
            return;
        }
        requests.Send(Endpoints.UploadSetup, new()
        {
            { "iva", profile.IsCameraInverted },
            { "as", profile.CameraRotationSpeed.ToString("G7", CultureInfo.InvariantCulture) },
            { "jb", (int)profile.JoyType }, { "fb", (int)FireTypeEnum.Button },
            { "mus", profile.IsMusic }, { "vm", profile.VoiceLanguage }, { "vme", profile.IsAnnouncerOn },
            { "gq", profile.IsLowQuality },
            { "autoaim", profile.IsAutomaticGunSight }, { "semiaim", (int)profile.AimAssist },
        }, retryType: RetryableRequest.Setup);
    }

    /// <summary>Sends the buttons of the motion controller. Number 8, whether they were chosen, stays on this machine.</summary>
    public void UploadControllerButtons() => requests.Send(Endpoints.UploadSetupBlaster, new()
    {
        { "blaster1", (int)profile.FireButton }, { "blaster2", (int)profile.PlayButton }, { "blaster3", (int)profile.MenuButton },
        { "blaster4", (int)profile.MoveForwardButton }, { "blaster5", (int)profile.MoveBackwardButton },
        { "blaster6", (int)profile.MoveLeftButton }, { "blaster7", (int)profile.MoveRightButton },
        { "blaster9", (int)profile.SniperButton }, { "blaster10", (int)profile.FirePrimaryButton },
        { "blaster11", (int)profile.FireRocketButton }, { "blaster12", (int)profile.ShieldButton },
    });

    public void UploadTouchControls() => requests.Send(Endpoints.SaveArangeControl, new()
    {
        { "joyx", profile.JoystickX }, { "joyy", profile.JoystickY },
        { "firex", profile.FireX }, { "firey", profile.FireY },
        { "firex2", profile.FireX02 }, { "firey2", profile.FireY02 },
        { "firex3", profile.FireX03 }, { "firey3", profile.FireY03 },
        { "shieldx", profile.ShieldX }, { "shieldy", profile.ShieldY },
    });

    public void UploadHelpPointers() => requests.Send(Endpoints.SaveTapPointer, new() { { "heha", profile.HelpPointers } });

    public void UploadMedals() => requests.Send(Endpoints.UploadUserMedals, new()
    {
        { "mek", profile.MedalExecutioner }, { "magk", profile.MedalAceGunner },
        { "mtkk", profile.MedalTankKiller }, { "mdk", profile.MedalDefender },
    });

    public void UploadAchievements() => requests.Send(Endpoints.UploadUserAchievement, new()
    {
        { "aok", profile.AchievementNumber }, { "ask", profile.AchievementStep },
        { "luidk", profile.LastReachedAchievement }, { "lavk", profile.AchievementListVersion },
        { "lwck", profile.WinsAtStart }, { "ldck", profile.DamageAtStart },
        { "lbck", profile.BattlesAtStart }, { "lkck", profile.KillsAtStart },
        { "lawk", profile.HasStartTotals }, { "lfuk", profile.UpgradesAtStart }, { "fuwk", profile.HasStartUpgrades },
    });

    /// <summary>Reports that the player has opened the game's page on the social network.</summary>
    public void ReportSocialPageVisit() => requests.Send(Endpoints.PostFacebook, new());

    public void FetchRank(Action<string> onRank) =>
        requests.Send(Endpoints.GetLadderBoard, new() { { "vask", profile.RankPoints } }, rank =>
        {
            requests.Log(rank);
            onRank(rank);
        });
}
