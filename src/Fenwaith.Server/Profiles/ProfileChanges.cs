using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Handles requests that change some values of the sender's profile.</summary>
internal static class ProfileChanges
{
    /// <summary>
    /// Changes some values of the sender's profile. If the sender's device hasn't compared its profile with the server's since it signed
    /// in, its profile may be outdated, so the change is only written to the event log.
    /// </summary>
    public static Task<EndpointReply> Apply(Database database, EndpointRequest request, Action<Profile> makeChanges) =>
        request.Write(database, async (transaction, sender) =>
        {
            if (!sender.Synced || sender.Device != request.Device)
            {
                await EventLog.AddEvent(transaction, request);
                return Replies.ProfileOutdated;
            }
            if (await Profiles.LoadProfile(transaction, sender) is { } profile)
            {
                makeChanges(profile);
                await Profiles.SaveProfile(transaction, sender, profile);
            }
            return "";
        });

    /// <summary>Copies fields of a request into the sender's profile, under the given keys.</summary>
    public static Task<EndpointReply> SaveFields(Database database, EndpointRequest request, params (string Field, string Key)[] fields) =>
        Apply(database, request, profile => profile.SetFields(request, fields));
}
