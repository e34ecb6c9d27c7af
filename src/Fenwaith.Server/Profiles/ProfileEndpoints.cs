namespace Fenwaith.Server;

/// <summary>Compares the profile on a player's device with the server's, and stores the profiles that games upload.</summary>
internal static class ProfileEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleWrite(Endpoints.CompareProfile, CompareProfile);
        endpoints.Handle(Endpoints.UploadProfile, async request =>
        {
            // Parse the profile before the transaction begins, because other changes have to wait for the transaction.
            if (PlayerProgress.Parse(request["cs"]) is not { } progress) return request.Refusal;
            return await endpoints.Write(request, async (transaction, sender, _) =>
            {
                if (sender.Device != request.Device) return Replies.ProfileOutdated;
                await Profiles.StoreUpload(transaction, sender, request["cs"], progress);
                return "";
            });
        });
    }

    /// <summary>Returns the server's profile if it is better than the device's. From now on, only this device can change it.</summary>
    private static async Task<EndpointReply> CompareProfile(Transaction transaction, Account sender, EndpointRequest request)
    {
        await transaction.Execute("UPDATE account SET synced = 1, device = @Device WHERE id = @Id", new { request.Device, sender.Id });
        var serverProgress = await Profiles.LoadProgress(transaction, sender);
        if (!IsServerProfileBetter(request, sender, serverProgress)) return "";
        if (await Profiles.LoadProfile(transaction, sender) is not { } profile) return "";
        profile[ProfileKeys.ChangingDevices] = sender.ChangedBy;
        return request.Cipher.Encrypt(profile.ToJson());
    }

    /// <summary>
    /// Whether the server's profile is better than the device's. The one with more progress is better. With equal
    /// progress, the device's profile is better if it contains the latest changes to the server's. If the server can't
    /// tell, rank points and gold decide.
    /// </summary>
    private static bool IsServerProfileBetter(EndpointRequest request, Account sender, PlayerProgress serverProgress)
    {
        var deviceProgress = new PlayerProgress(
            Experience: request.GetInteger("uesa"),
            RankPoints: request.GetInteger("rabl"),
            OwnedItems: request.GetInteger("prt") + request.GetInteger("weapons"),
            UpgradeLevels: request.GetInteger("tupg") + request.GetInteger("wupg"),
            Gold: request.GetInteger("goldunsi"));
        if (sender.ChangedBy == "" || request.FindValue("has") is not { } knownChanges) return serverProgress.IsBetterThan(deviceProgress);
        if (knownChanges.Split(' ').Contains(sender.ChangedBy)) return serverProgress.ComparePermanentProgress(deviceProgress) > 0;
        // Don't compare upgrade levels: each device completes running upgrades by itself, and elite drones have levels
        // that aren't uploaded. Purchases made offline may be lost, but the server's profile still has the coins for
        // them.
        return (serverProgress.Experience, serverProgress.OwnedItems).CompareTo(
            (deviceProgress.Experience, deviceProgress.OwnedItems)) >= 0;
    }
}
