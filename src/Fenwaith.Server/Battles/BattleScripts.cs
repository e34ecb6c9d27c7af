using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>Receives the results of battles.</summary>
internal static class BattleScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.UploadGameResults, async call =>
        {
            await Events.Record(database, call);
            return call.Sender.Banned ? Answers.Cheater : "";
        });
        scripts.Handle(Scripts.TankStatistic, call => Profiles.Change(database, call, profile =>
        {
            // Experience never decreases, so a request with a lower value arrived late or comes from an outdated device.
            if (call.GetInteger("xp") < profile.GetInteger(Keys.XP)) return;
            profile.SetFields(call,
                ("coin", Keys.Coins), ("xp", Keys.XP), ("vasks", Keys.Vasks),
                ("ts", VehicleKeys.Battles(call.GetInteger("tid"))));
        }));
    }
}
