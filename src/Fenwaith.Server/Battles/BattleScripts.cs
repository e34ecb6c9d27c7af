using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>Receives the results of battles.</summary>
internal static class BattleScripts
{
    public static void RegisterHandlers(ScriptRouter scripts, Database database)
    {
        scripts.Handle(Scripts.UploadGameResults, async call =>
        {
            await EventLog.RecordRequest(database, call);
            return call.Sender.Banned ? Replies.Cheater : "";
        });
        scripts.Handle(Scripts.TankStatistic, call => Profiles.ChangeProfile(database, call, profile =>
        {
            // Experience never decreases, so a request with a lower value arrived late or comes from an outdated device.
            if (call.GetInteger("xp") < profile.GetInteger(Keys.XP)) return;
            profile.SetFields(call,
                ("coin", Keys.Coins), ("xp", Keys.XP), ("vasks", Keys.Vasks),
                ("ts", VehicleKeys.Battles(call.GetInteger("tid"))));
        }));
    }
}
