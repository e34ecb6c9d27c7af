namespace Fenwaith.Game;

/// <summary>Sends the player's settings, medals and achievements. <see cref="Endpoints"/> explains the names of the fields.</summary>
internal sealed class SettingsReports(ServerRequests requests, ServerSession session, UserSettings profile)
{
    public void UploadOptions()
    {
        if (requests.IsPending(Endpoints.SaveOptions))
        {
            session.UnsentData.AddLostRequest(RetryableRequest.Options); // sends the settings again after the current request
            return;
        }
        var options = profile.Options;
        requests.Send(Endpoints.SaveOptions, new()
        {
            { "iva", options.IsCameraInverted },
            { "as", options.CameraRotationSpeed.ToString("G7", CultureInfo.InvariantCulture) },
            { "jb", (int)options.JoyType },
            { "fb", (int)FireTypeEnum.Button }, // the only kind of fire control that the game still has
            { "mus", options.IsMusicOn },
            { "vm", options.VoiceLanguage },
            { "vme", options.IsAnnouncerOn },
            { "gq", options.IsLowQuality },
            { "autoaim", options.IsAimAssistOn },
            { "semiaim", (int)options.AimAssist },
        }, retryType: RetryableRequest.Options);
    }

    public void UploadControllerButtons()
    {
        RequestForm form = new();
        foreach (var action in Enum.GetValues<ControllerAction>())
            form.Add(ControllerKeys.GetKey((int)action), (int)profile.ControllerButtons[action]);
        requests.Send(Endpoints.SaveControllerButtons, form);
    }

    public void UploadTouchControls()
    {
        var joystick = ControlSetting.Joystick.Get(profile);
        var shield = ControlSetting.Shield.Get(profile);
        var allWeapons = ControlSetting.Fire.Get(profile);
        var cannon = ControlSetting.LightFire.Get(profile);
        var rocket = ControlSetting.Rocket.Get(profile);
        requests.Send(Endpoints.SaveTouchControls, new()
        {
            { "joyx", joystick.X }, { "joyy", joystick.Y },
            { "shieldx", shield.X }, { "shieldy", shield.Y },
            { "firex", allWeapons.X }, { "firey", allWeapons.Y },
            { "firex2", cannon.X }, { "firey2", cannon.Y },
            { "firex3", rocket.X }, { "firey3", rocket.Y },
        });
    }

    public void UploadHelpPointers() =>
        requests.Send(Endpoints.SaveHelpPointers, new() { { ProfileKeys.HelpPointers, profile.HelpPointers } });

    public void UploadMedals() => requests.Send(Endpoints.UploadUserMedals, new()
    {
        { ProfileKeys.MedalExecutioner, profile.MedalExecutioner }, { ProfileKeys.MedalAceGunner, profile.MedalAceGunner },
        { ProfileKeys.MedalTankKiller, profile.MedalTankKiller }, { ProfileKeys.MedalDefender, profile.MedalDefender },
    });

    public void UploadAchievements()
    {
        var stored = profile.Achievements;
        requests.Send(Endpoints.UploadUserAchievement, new()
        {
            { ProfileKeys.Achievement, stored.CurrentNumber }, { ProfileKeys.AchievementSteps, stored.StepsDone },
            { ProfileKeys.LastAchievement, stored.LastReachedNumber }, { ProfileKeys.AchievementsVersion, stored.ListVersion },
            { ProfileKeys.CountedWins, stored.Wins }, { ProfileKeys.CountedDamage, stored.Damage },
            { ProfileKeys.CountedBattles, stored.Battles }, { ProfileKeys.CountedKills, stored.Kills },
            { ProfileKeys.HasTotalsKey, stored.HasBattleTotals },
            { ProfileKeys.CountedUpgrades, stored.Upgrades }, { ProfileKeys.HasUpgradesKey, stored.HasUpgrades },
        });
    }

    public void ReportSocialPageVisit() => requests.Send(Endpoints.ReportSocialPageVisit, new());

    public void FetchRank(Action<string> onRank) =>
        requests.Send(Endpoints.GetRank, new() { { "vask", profile.RankPoints } }, rank =>
        {
            requests.WriteLog(rank);
            onRank(rank);
        });
}
