namespace Fenwaith.Server;

/// <summary>Handles requests that change some values of the sender's profile.</summary>
internal static class ProfileChanges
{
    /// <inheritdoc cref="Apply"/>
    public static void HandleProfileChange(
        this EndpointRouter endpoints, Endpoint endpoint, Action<Profile, EndpointRequest> makeChanges) =>
        endpoints.HandleWrite(endpoint, (transaction, sender, request) => Apply(transaction, sender, request, makeChanges));

    /// <summary>Handles requests whose fields are copied into the sender's profile, under the given keys.</summary>
    public static void SaveToProfile(this EndpointRouter endpoints, Endpoint endpoint, params (string Field, string Key)[] fields) =>
        endpoints.HandleProfileChange(endpoint, (profile, request) => profile.SetFields(request, fields));

    /// <summary>
    /// Changes some values of the sender's profile. If the sender's device hasn't compared its profile with the
    /// server's since it signed in, its profile may be outdated, so the change is only written to the event log.
    /// </summary>
    public static async Task<EndpointReply> Apply(
        Transaction transaction, Account sender, EndpointRequest request, Action<Profile, EndpointRequest> makeChanges)
    {
        if (!sender.Synced || sender.Device != request.Device)
        {
            await EventLog.AddEvent(transaction, request);
            return Replies.ProfileOutdated;
        }
        if (await Profiles.LoadProfile(transaction, sender) is { } profile)
        {
            makeChanges(profile, request);
            await Profiles.SaveProfile(transaction, sender, profile);
        }
        return "";
    }
}
