using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>Stores individual values of the profile, such as options and medals. The game sends them whenever they change.</summary>
internal static class SettingsEndpoints
{
    // These fields have the same names in requests and in the profile.
    private static readonly string[] _medalKeys = [Keys.MedalExecutioner, Keys.MedalAceGunner, Keys.MedalTankKiller, Keys.MedalDefender];
    private static readonly string[] _achievementKeys =
    [
        Keys.ActualOrder, Keys.ActualStep,
        Keys.LastWinsCount, Keys.LastDamageCount, Keys.LastBattlesCount, Keys.LastKillsCount, Keys.LastUsedID,
        Keys.LastAttributesWrited, Keys.LastAchievementVersion, Keys.LastFullUpgraded, Keys.FullUpgradeWrited,
    ];
    private static readonly string[] _controllerKeys = [.. ControllerKeys.All.Where(static key => key != ControllerKeys.Setup)];

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.SaveToProfile(Endpoints.SaveOptions,
            ("iva", Keys.CameraSwitchAxisY), ("as", Keys.CameraRotationSpeed),
            ("jb", Keys.JoyType), ("fb", Keys.FireType),
            ("mus", Keys.IsMusicKey), ("vm", Keys.Language), ("vme", Keys.IsVoiceMessagesEnabledKey),
            ("gq", Keys.IsGameGraphicsLowQualityKey),
            ("autoaim", Keys.IsAutomaticGunSightKey), ("semiaim", Keys.AutomaticGunSight));
        endpoints.SaveToProfile(Endpoints.SaveTouchControls,
            ("joyx", Keys.JoystickX), ("joyy", Keys.JoystickY),
            ("firex", Keys.FireX), ("firey", Keys.FireY),
            ("firex2", Keys.FireX02), ("firey2", Keys.FireY02),
            ("firex3", Keys.FireX03), ("firey3", Keys.FireY03),
            ("shieldx", Keys.ShieldX), ("shieldy", Keys.ShieldY));
        SaveSameNamedFields(Endpoints.SaveControllerButtons, _controllerKeys);
        SaveSameNamedFields(Endpoints.SaveTapPointer, Keys.HelpHand);
        SaveSameNamedFields(Endpoints.UploadUserMedals, _medalKeys);
        SaveSameNamedFields(Endpoints.UploadUserAchievement, _achievementKeys);
        endpoints.HandleProfileChange(Endpoints.PostFacebook, static (profile, _) => profile[Keys.IsFacebookLikedKey] = "1");

        void SaveSameNamedFields(Endpoint endpoint, params string[] keys) =>
            endpoints.SaveToProfile(endpoint, [.. keys.Select(static key => (key, key))]);
    }
}
