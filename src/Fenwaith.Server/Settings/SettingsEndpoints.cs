using System.Threading.Tasks;
using Fenwaith.Net;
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
    private static readonly string[] _controllerKeys =
    [
        .. Enumerable.Range(1, Keys.ControllerButtonCount).Where(static number => number != Keys.ControllerSetupNumber)
            .Select(Keys.GetControllerButtonKey),
    ];

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        HandleFields(Endpoints.UploadSetup,
            ("iva", Keys.CameraSwitchAxisY), ("as", Keys.CameraRotationSpeed),
            ("jb", Keys.JoyType), ("fb", Keys.FireType),
            ("mus", Keys.IsMusicKey), ("vm", Keys.Language), ("vme", Keys.IsVoiceMessagesEnabledKey),
            ("gq", Keys.IsGameGraphicsLowQualityKey),
            ("autoaim", Keys.IsAutomaticGunSightKey), ("semiaim", Keys.AutomaticGunSight));
        HandleFields(Endpoints.SaveArangeControl,
            ("joyx", Keys.JoystickX), ("joyy", Keys.JoystickY),
            ("firex", Keys.FireX), ("firey", Keys.FireY),
            ("firex2", Keys.FireX02), ("firey2", Keys.FireY02),
            ("firex3", Keys.FireX03), ("firey3", Keys.FireY03),
            ("shieldx", Keys.ShieldX), ("shieldy", Keys.ShieldY));
        HandleSameNamedFields(Endpoints.UploadSetupBlaster, _controllerKeys);
        HandleSameNamedFields(Endpoints.SaveTapPointer, Keys.HelpHand);
        HandleSameNamedFields(Endpoints.UploadUserMedals, _medalKeys);
        HandleSameNamedFields(Endpoints.UploadUserAchievement, _achievementKeys);
        endpoints.Handle(Endpoints.PostFacebook, request =>
            ProfileChanges.Apply(database, request, static profile => profile[Keys.IsFacebookLikedKey] = "1"));
        endpoints.Handle(Endpoints.GetLadderBoard, async request =>
        {
            await ProfileChanges.SaveFields(database, request, ("vask", Keys.Vasks));
            return await GetRank(database, request);
        });

        void HandleFields(Endpoint endpoint, params (string Field, string Key)[] fields) =>
            endpoints.Handle(endpoint, request => ProfileChanges.SaveFields(database, request, fields));

        void HandleSameNamedFields(Endpoint endpoint, params string[] keys) =>
            HandleFields(endpoint, [.. keys.Select(static key => (key, key))]);
    }

    /// <summary>Returns the sender's rank among all players, where 1 is the best. Players with equal points share a rank.</summary>
    private static async Task<string> GetRank(Database database, EndpointRequest request)
    {
        // Count all better players with the database's index, then subtract the sender. A query that excludes the sender right away would
        // have to read all of their profiles.
        var betterPlayerCount = await database.Read(transaction => transaction.QueryFirst<int>("""
            SELECT COUNT(*) - (SELECT COUNT(*) FROM profile WHERE rank_points > @points AND account_id = @Id)
            FROM profile WHERE rank_points > @points
            """, new { points = request.GetInteger("vask"), request.Sender.Id }));
        return (betterPlayerCount + 1).ToString(CultureInfo.InvariantCulture);
    }
}
