using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Keeps the better of two profiles: that of the device, or ours.</summary>
internal static class ProfileScripts
{
    /// <summary>What no backup carries, and so none may take away.</summary>
    private static bool IsOurs(string key) => key is ProfileKeys.ShieldX or ProfileKeys.ShieldY || key.StartsWith("blaster", StringComparison.Ordinal)
        || char.IsAsciiDigit(key[0]) && (key.EndsWith("u0", StringComparison.Ordinal) || key.EndsWith("u4", StringComparison.Ordinal));

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.IsBetterBackup, call => database.Write<ScriptReply>(async transaction =>
        {
            await transaction.Do("UPDATE account SET synced = 1 WHERE id = @Id", call.Sender);
            var device = new Standing(call.Whole("uesa"), call.Whole("rabl"),
                call.Whole("prt") + call.Whole("weapons"), call.Whole("tupg") + call.Whole("wupg"), call.Whole("goldunsi"));
            if (await Profiles.Load(transaction, call.Sender) is not { } profile || !Standing.Of(profile).IsBetterThan(device)) return "";
            profile[ProfileKeys.PlayerName] = call.Sender.Nick;
            return call.Cipher.Encipher(profile.Json);
        }));
        scripts.Answer(Scripts.UploadUserData, async call =>
        {
            // All that takes time is done before the database waits for it.
            if (Profile.Read(call["cs"]) is not { } sent || sent[ProfileKeys.PlayerName] == "") return ScriptCall.Refuse(call.Script);
            var (mail, standing) = (call.Find("email"), Standing.Of(sent));
            sent[ProfileKeys.PlayerName] = call.Sender.Nick;
            await database.Write(async transaction =>
            {
                if (TextRules.IsMail(mail)) await Accounts.SetMail(transaction, call.Sender, mail!);
                if (await Profiles.Load(transaction, call.Sender) is { } stored)
                {
                    if (standing.IsBehind(Standing.Of(stored))) return; // it learns of ours when it next signs in
                    foreach (var key in stored.Keys.Where(IsOurs)) sent[key] = stored[key];
                }
                await Profiles.Save(transaction, call.Sender, sent);
            });
            return "";
        });
    }
}
