using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends the player's settings and progress to the server when they change.</summary>
internal sealed class SettingsReports(ServerRequests requests, ServerSession session)
{
    public void UploadOptions()
    {
        if (requests.IsPending(Endpoints.UploadSetup))
        {
            session.UnsentData.Add(RetryableRequest.Setup); // sends the settings again after the current request
            return;
        }
        var settings = UserSettings.Instance;
        requests.Start(Endpoints.UploadSetup, new()
        {
            { "iva", settings.CameraSwitchAxisY },
            { "as", settings.CameraRotationSpeed.ToString("G7", CultureInfo.InvariantCulture) },
            { "jb", (int)settings.JoyType }, { "fb", (int)settings.FireType },
            { "mus", settings.IsMusic }, { "vm", settings.Language }, { "vme", settings.IsVoiceMesagesEnabled },
            { "gq", settings.IsGameGraphicsLowQuality },
            { "autoaim", settings.IsAutomaticGunSight }, { "semiaim", settings.AutomaticGunSight },
        }, retryType: RetryableRequest.Setup);
    }

    /// <summary>Sends the key assignments of the motion controller.</summary>
    public void UploadControllerButtons()
    {
        var settings = UserSettings.Instance;
        requests.Start(Endpoints.UploadSetupBlaster, new()
        {
            { "blaster1", (int)settings.FireButton }, { "blaster2", (int)settings.PlayButton }, { "blaster3", (int)settings.MenuButton },
            { "blaster4", (int)settings.MoveForwardButton }, { "blaster5", (int)settings.MoveBackwardButton },
            { "blaster6", (int)settings.MoveLeftButton }, { "blaster7", (int)settings.MoveRightButton },
            { "blaster9", (int)settings.SniperButton }, { "blaster10", (int)settings.FirePrimaryButton },
            { "blaster11", (int)settings.FireRocketButton }, { "blaster12", (int)settings.ShieldButton },
        });
    }

    /// <summary>Sends the positions of the touch controls.</summary>
    public void UploadTouchControls()
    {
        var settings = UserSettings.Instance;
        requests.Start(Endpoints.SaveArangeControl, new()
        {
            { "joyx", settings.JoystickX }, { "joyy", settings.JoystickY },
            { "firex", settings.FireX }, { "firey", settings.FireY },
            { "firex2", settings.FireX02 }, { "firey2", settings.FireY02 },
            { "firex3", settings.FireX03 }, { "firey3", settings.FireY03 },
            { "shieldx", settings.ShieldX }, { "shieldy", settings.ShieldY },
        });
    }

    public void UploadHelpPointers() => requests.Start(Endpoints.SaveTapPointer, new() { { "heha", UserSettings.Instance.HelpHand } });

    public void UploadMedals()
    {
        var settings = UserSettings.Instance;
        requests.Start(Endpoints.UploadUserMedals, new()
        {
            { "mek", settings.MedalExecutioner }, { "magk", settings.MedalAceGunner },
            { "mtkk", settings.MedalTankKiller }, { "mdk", settings.MedalDefender },
        });
    }

    public void UploadAchievements()
    {
        var settings = UserSettings.Instance;
        requests.Start(Endpoints.UploadUserAchievement, new()
        {
            { "aok", settings.ActualOrder }, { "ask", settings.ActualStep },
            { "luidk", settings.LastUsedID }, { "lavk", settings.LastAchievementVersion },
            { "lwck", settings.LastWinsCount }, { "ldck", settings.LastDamageCount },
            { "lbck", settings.LastBattlesCount }, { "lkck", settings.LastKillsCount },
            { "lawk", settings.LastAttributesWrited }, { "lfuk", settings.LastFullUpgraded }, { "fuwk", settings.FullUpgradeWrited },
        });
    }

    /// <summary>Reports that the player has opened the game's page on the social network.</summary>
    public void ReportSocialPageVisit() => requests.Start(Endpoints.PostFacebook, new());

    public void FetchRank() =>
        requests.Start(Endpoints.GetLadderBoard, new() { { "vask", UserSettings.Instance.Vasks } }, rank =>
        {
            requests.Log(rank);
            StatisticsController.Instance?.leaderboard_panel.SetArrows(rank.Trim());
        });
}
