using System.Threading.Tasks;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores single values of the profile, such as options, medals and achievements, which the game sends whenever they change.
/// </summary>
internal static class SettingsScripts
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
        [.. Enumerable.Range(1, 12).Where(static number => number != 8).Select(Keys.Blaster)];

    public static void RegisterHandlers(ScriptRouter scripts, Database database)
    {
        HandleFields(Scripts.UploadSetup,
            ("iva", Keys.CameraSwitchAxisY), ("as", Keys.CameraRotationSpeed),
            ("jb", Keys.JoyType), ("fb", Keys.FireType),
            ("mus", Keys.IsMusic), ("vm", Keys.Language), ("vme", Keys.IsVoiceMesagesEnabled),
            ("gq", Keys.IsGameGraphicsLowQuality),
            ("autoaim", Keys.IsAutomaticGunSight), ("semiaim", Keys.AutomaticGunSight));
        HandleFields(Scripts.SaveArangeControl,
            ("joyx", Keys.JoystickX), ("joyy", Keys.JoystickY),
            ("firex", Keys.FireX), ("firey", Keys.FireY),
            ("firex2", Keys.FireX02), ("firey2", Keys.FireY02),
            ("firex3", Keys.FireX03), ("firey3", Keys.FireY03),
            ("shieldx", Keys.ShieldX), ("shieldy", Keys.ShieldY));
        HandleSameNamedFields(Scripts.UploadSetupBlaster, _controllerKeys);
        HandleSameNamedFields(Scripts.SaveTapPointer, Keys.HelpHand);
        HandleSameNamedFields(Scripts.UploadUserMedals, _medalKeys);
        HandleSameNamedFields(Scripts.UploadUserAchievement, _achievementKeys);
        scripts.Handle(Scripts.PostFacebook, call =>
            Profiles.ChangeProfile(database, call, static profile => profile[Keys.IsFacebookLiked] = "1"));
        scripts.Handle(Scripts.GetLadderBoard, async call =>
        {
            await Profiles.SaveFields(database, call, ("vask", Keys.Vasks));
            return await GetRank(database, call);
        });

        void HandleFields(Script script, params (string Field, string Key)[] fields) =>
            scripts.Handle(script, call => Profiles.SaveFields(database, call, fields));

        void HandleSameNamedFields(Script script, params string[] keys) => HandleFields(script, [.. keys.Select(static key => (key, key))]);
    }

    /// <summary>Returns the sender's rank among all players, where 1 is the best. Players with equal points share a rank.</summary>
    private static async Task<string> GetRank(Database database, ScriptCall call)
    {
        // Count all better players with the database's index, then subtract the sender. A query that excludes the sender right away would
        // have to read all of their profiles.
        var betterPlayerCount = await database.Read(transaction => transaction.QueryFirst<int>("""
            SELECT COUNT(*) - (SELECT COUNT(*) FROM profile WHERE rank_points > @points AND account_id = @Id)
            FROM profile WHERE rank_points > @points
            """, new { points = call.GetInteger("vask"), call.Sender.Id }));
        return (betterPlayerCount + 1).ToString(CultureInfo.InvariantCulture);
    }
}
