using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Keeps the better of two profiles: that of the device, or ours.</summary>
internal static class ProfileScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.IsBetterBackup, call => call.Write(database, async (transaction, sender) =>
        {
            await transaction.Do("UPDATE account SET synced = 1, device = @Device WHERE id = @Id", new { call.Device, sender.Id });
            var ours = await Profiles.StandingOf(transaction, sender);
            if (!IsOursBetter(call, sender, ours) || await Profiles.Load(transaction, sender) is not { } profile) return "";
            profile[ProfileKeys.ChangesOf] = sender.ChangedBy;
            return call.Cipher.Encipher(profile.Json());
        }));
        scripts.Answer(Scripts.UploadUserData, async call =>
        {
            // All that takes time is done before the database waits for it.
            if (Standing.Of(call["cs"]) is not { } standing) return ScriptCall.Refuse(call.Script);
            return await call.Write(database, async (transaction, sender) =>
            {
                if (sender.Device != call.Device) return Answers.CompareFirst;
                await Profiles.Replace(transaction, sender, call["cs"], standing);
                return "";
            });
        });
    }

    /// <summary>
    /// Whoever has come further, and else the newer one. The game's is that if it has all changes of the device that has changed ours last,
    /// whatever was spent there since. Where either side can't tell, rank points and gold decide.
    /// </summary>
    private static bool IsOursBetter(ScriptCall call, Account sender, Standing ours)
    {
        var device = new Standing(
            Experience: call.Whole("uesa"),
            RankPoints: call.Whole("rabl"),
            Things: call.Whole("prt") + call.Whole("weapons"),
            Upgrades: call.Whole("tupg") + call.Whole("wupg"),
            Gold: call.Whole("goldunsi"));
        if (sender.ChangedBy == "" || call.Find("has") is not { } known) return ours.IsBetterThan(device);
        if (known.Split(' ').Contains(sender.ChangedBy)) return ours.CompareGrowth(device) > 0;
        // Levels don't count here: each device ends by itself what was begun before, and an elite drone has more of them than
        // a backup carries. What was bought without a connection gives way too, but its price comes back with the copy.
        return (ours.Experience, ours.Things).CompareTo((device.Experience, device.Things)) >= 0;
    }
}
