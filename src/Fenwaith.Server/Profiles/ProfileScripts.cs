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
            var device = new Standing(call.Whole("uesa"), call.Whole("rabl"), call.Whole("prt") + call.Whole("weapons"), call.Whole("tupg") + call.Whole("wupg"));
            var ahead = (await Profiles.StandingOf(transaction, sender)).CompareTo(device);
            var isOursBetter = ahead > 0 || (ahead == 0 && !sender.IsInStep); // of two that have come equally far the newer one
            return isOursBetter && await Profiles.Load(transaction, sender) is { } profile ? call.Cipher.Encipher(profile.Json()) : "";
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
}
