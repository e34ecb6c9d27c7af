using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Keeps the better of two profiles: that of the device, or ours.</summary>
internal static class ProfileScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.IsBetterBackup, call => database.Write<ScriptReply>(async transaction =>
        {
            await transaction.Do("UPDATE account SET synced = 1, device = @Device WHERE id = @Id", new { call.Device, call.Sender.Id });
            var device = new Standing(call.Whole("uesa"), call.Whole("rabl"),
                call.Whole("prt") + call.Whole("weapons"), call.Whole("tupg") + call.Whole("wupg"), call.Whole("goldunsi"));
            var isOursBetter = (await Profiles.StandingOf(transaction, call.Sender)).IsBetterThan(device);
            return isOursBetter && await Profiles.Load(transaction, call.Sender) is { } profile ? call.Cipher.Encipher(profile.Json()) : "";
        }));
        scripts.Answer(Scripts.UploadUserData, async call =>
        {
            // All that takes time is done before the database waits for it.
            if (Standing.Of(call["cs"]) is not { } standing) return ScriptCall.Refuse(call.Script);
            return await database.Write<ScriptReply>(async transaction =>
            {
                if (!await Profiles.IsInStep(transaction, call)) return Answers.CompareFirst;
                if (call.Find("email") is { } mail && mail != call.Sender.Mail && TextRules.IsMail(mail)) await Accounts.SetMail(transaction, call.Sender, mail);
                await Profiles.Replace(transaction, call.Sender, call["cs"], standing);
                return "";
            });
        });
    }
}
