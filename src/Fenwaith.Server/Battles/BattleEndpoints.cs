using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>Receives the results of battles.</summary>
internal static class BattleEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.UploadGameResults, async request =>
        {
            await EventLog.RecordRequest(database, request);
            return request.Sender.Banned ? Replies.Cheater : "";
        });
        endpoints.Handle(Endpoints.TankStatistic, request => ProfileChanges.Apply(database, request, profile =>
        {
            // Experience never decreases, so a request with a lower value arrived late or comes from an outdated device.
            if (request.GetInteger("xp") < profile.GetInteger(Keys.XP)) return;
            profile.SetFields(request,
                ("coin", Keys.Coins), ("xp", Keys.XP), ("vasks", Keys.Vasks),
                ("ts", VehicleKeys.GetBattlesKey(request.GetInteger("tid"))));
        }));
    }
}
