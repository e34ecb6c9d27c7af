using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>Stores individual values of the profile, such as options and medals. The game sends them whenever they change.</summary>
internal static class SettingsEndpoints
{
    // These fields have the same names in requests and in the profile.
    private static readonly string[] _medalKeys = [Keys.MedalExecutioner, Keys.MedalAceGunner, Keys.MedalTankKiller, Keys.MedalDefender];
    private static readonly string[] _achievementKeys =
    [
        Keys.Achievement, Keys.AchievementSteps,
        Keys.CountedWins, Keys.CountedDamage, Keys.CountedBattles, Keys.CountedKills, Keys.LastAchievement,
        Keys.HasTotalsKey, Keys.AchievementsVersion, Keys.CountedUpgrades, Keys.HasUpgradesKey,
    ];
    private static readonly string[] _controllerKeys = [.. ControllerKeys.All.Where(static key => key != ControllerKeys.Setup)];

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.SaveToProfile(Endpoints.SaveOptions,
            ("iva", Keys.IsCameraInvertedKey), ("as", Keys.CameraRotationSpeed),
            ("jb", Keys.Joystick), ("fb", Keys.FireButton),
            ("mus", Keys.IsMusicKey), ("vm", Keys.VoiceLanguage), ("vme", Keys.IsAnnouncerOnKey),
            ("gq", Keys.IsLowQualityKey),
            ("autoaim", Keys.IsAimAssistOnKey), ("semiaim", Keys.AimAssistKind));
        endpoints.SaveToProfile(Endpoints.SaveTouchControls,
            ("joyx", Keys.JoystickX), ("joyy", Keys.JoystickY),
            ("firex", Keys.FireX), ("firey", Keys.FireY),
            ("firex2", Keys.LightFireX), ("firey2", Keys.LightFireY),
            ("firex3", Keys.RocketX), ("firey3", Keys.RocketY),
            ("shieldx", Keys.ShieldX), ("shieldy", Keys.ShieldY));
        SaveSameNamedFields(Endpoints.SaveControllerButtons, _controllerKeys);
        SaveSameNamedFields(Endpoints.SaveHelpPointers, Keys.HelpPointers);
        SaveSameNamedFields(Endpoints.UploadUserMedals, _medalKeys);
        SaveSameNamedFields(Endpoints.UploadUserAchievement, _achievementKeys);
        endpoints.HandleProfileChange(Endpoints.ReportSocialPageVisit, static (profile, _) => profile[Keys.IsFacebookLikedKey] = "1");

        void SaveSameNamedFields(Endpoint endpoint, params string[] keys) =>
            endpoints.SaveToProfile(endpoint, [.. keys.Select(static key => (key, key))]);
    }
}
