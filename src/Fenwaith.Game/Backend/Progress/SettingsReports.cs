using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends the player's settings and progress to the server when they change.</summary>
internal sealed class SettingsReports(ServerRequests requests, ServerSession session, UserSettings profile)
{
    public void UploadOptions()
    {
        if (requests.IsPending(Endpoints.UploadSetup))
        {
            session.UnsentData.Add(RetryableRequest.Setup); // sends the settings again after the current request
            return;
        }
        requests.Start(Endpoints.UploadSetup, new()
        {
            { "iva", profile.CameraSwitchAxisY },
            { "as", profile.CameraRotationSpeed.ToString("G7", CultureInfo.InvariantCulture) },
            { "jb", (int)profile.JoyType }, { "fb", (int)profile.FireType },
            { "mus", profile.IsMusic }, { "vm", profile.Language }, { "vme", profile.IsVoiceMesagesEnabled },
            { "gq", profile.IsGameGraphicsLowQuality },
            { "autoaim", profile.IsAutomaticGunSight }, { "semiaim", profile.AutomaticGunSight },
        }, retryType: RetryableRequest.Setup);
    }

    /// <summary>Sends the key assignments of the motion controller.</summary>
    public void UploadControllerButtons()
    {
        requests.Start(Endpoints.UploadSetupBlaster, new()
        {
            { "blaster1", (int)profile.FireButton }, { "blaster2", (int)profile.PlayButton }, { "blaster3", (int)profile.MenuButton },
            { "blaster4", (int)profile.MoveForwardButton }, { "blaster5", (int)profile.MoveBackwardButton },
            { "blaster6", (int)profile.MoveLeftButton }, { "blaster7", (int)profile.MoveRightButton },
            { "blaster9", (int)profile.SniperButton }, { "blaster10", (int)profile.FirePrimaryButton },
            { "blaster11", (int)profile.FireRocketButton }, { "blaster12", (int)profile.ShieldButton },
        });
    }

    /// <summary>Sends the positions of the touch controls.</summary>
    public void UploadTouchControls()
    {
        requests.Start(Endpoints.SaveArangeControl, new()
        {
            { "joyx", profile.JoystickX }, { "joyy", profile.JoystickY },
            { "firex", profile.FireX }, { "firey", profile.FireY },
            { "firex2", profile.FireX02 }, { "firey2", profile.FireY02 },
            { "firex3", profile.FireX03 }, { "firey3", profile.FireY03 },
            { "shieldx", profile.ShieldX }, { "shieldy", profile.ShieldY },
        });
    }

    public void UploadHelpPointers() => requests.Start(Endpoints.SaveTapPointer, new() { { "heha", profile.HelpHand } });

    public void UploadMedals()
    {
        requests.Start(Endpoints.UploadUserMedals, new()
        {
            { "mek", profile.MedalExecutioner }, { "magk", profile.MedalAceGunner },
            { "mtkk", profile.MedalTankKiller }, { "mdk", profile.MedalDefender },
        });
    }

    public void UploadAchievements()
    {
        requests.Start(Endpoints.UploadUserAchievement, new()
        {
            { "aok", profile.ActualOrder }, { "ask", profile.ActualStep },
            { "luidk", profile.LastUsedID }, { "lavk", profile.LastAchievementVersion },
            { "lwck", profile.LastWinsCount }, { "ldck", profile.LastDamageCount },
            { "lbck", profile.LastBattlesCount }, { "lkck", profile.LastKillsCount },
            { "lawk", profile.LastAttributesWrited }, { "lfuk", profile.LastFullUpgraded }, { "fuwk", profile.FullUpgradeWrited },
        });
    }

    /// <summary>Reports that the player has opened the game's page on the social network.</summary>
    public void ReportSocialPageVisit() => requests.Start(Endpoints.PostFacebook, new());

    public void FetchRank(Action<string> onRank) =>
        requests.Start(Endpoints.GetLadderBoard, new() { { "vask", profile.Vasks } }, rank =>
        {
            requests.Log(rank);
            onRank(rank);
        });
}
