using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Changes an account's name, password, email address and linked service, for the device that is signed in. <see cref="PasswordReset"/>
/// helps players who have forgotten their password.
/// </summary>
internal sealed class AccountChanges(Database database, AccountMails mails)
{
    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(Endpoints.ChangePassword, ChangePassword);
        endpoints.Handle(Endpoints.ChangeEmail, async request =>
            TextRules.IsMail(request["nmail"]) ? await SetMail(request, request["nmail"]) : Replies.False);
        endpoints.Handle(Endpoints.ChangeNick, request =>
            request.WriteLocked(database, (transaction, sender) => ChangeNick(transaction, sender, request)));
        endpoints.Handle(Endpoints.SendUserInfo, SendAccountInfo);
        endpoints.Handle(Endpoints.MigrateToGoogle, request =>
            request.WriteLocked(database, (transaction, sender) => LinkService(transaction, sender, request)));
    }

    private async Task<EndpointReply> ChangePassword(EndpointRequest request)
    {
        if (!TextRules.IsPassword(request["npsw"])) return Replies.False;
        var passwordHash = await Passwords.HashPassword(request["npsw"], request.SenderAddress);
        return await request.Write(database, async (transaction, sender) =>
        {
            await AccountTable.SetPassword(transaction, sender, passwordHash);
            return Replies.Ok;
        });
    }

    private async Task<EndpointReply> SendAccountInfo(EndpointRequest request)
    {
        if (!TextRules.IsMail(request["mail"])) return Replies.False;
        var reply = await SetMail(request, request["mail"]);
        if (reply != Replies.Ok) return reply;
        mails.TrySendAccountInfo(request.Sender, request["mail"], request.SenderAddress);
        return "";
    }

    /// <summary>Links the player's account at another service, so that the player can sign in with it.</summary>
    private static async Task<EndpointReply> LinkService(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await ServiceConfirmations.FindPlayerId(transaction, request["goog"]) is not { } id)
            return request.Refusal;
        var kind = request.GetInteger("acty");
        var ownerNick = await transaction.QueryFirst<string?>(
            "SELECT nick FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
        if (ownerNick != null && ownerNick != sender.Nick) return $"{Replies.False} {ownerNick}";
        await transaction.Execute("UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
            new { kind, id, name = request.GetSanitizedValue("sNick"), account = sender.Id });
        await ServiceConfirmations.Delete(transaction, request["goog"]);
        return Replies.Ok;
    }

    private Task<EndpointReply> SetMail(EndpointRequest request, string mail) => request.Write(database, async (transaction, sender) =>
        await AccountTable.SetMail(transaction, sender, mail) ? Replies.Ok : Replies.False);

    /// <summary>Changes the player's name. The first change is free, and each later one costs coins.</summary>
    private static async Task<EndpointReply> ChangeNick(Transaction transaction, Account sender, EndpointRequest request)
    {
        var nick = request["nnick"];
        var price = request["free"] == "1" ? 0 : Endpoints.NickChangePrice;
        if (!TextRules.IsNewNick(nick)) return Replies.False;
        if (AccountTable.GetNameKey(nick) == AccountTable.GetNameKey(sender.Nick))
        {
            // The player already has this name. Either only upper and lower case differ, or the game has repeated its request.
            await transaction.Execute("UPDATE account SET nick = @nick WHERE id = @Id", new { nick, sender.Id });
            return Replies.Ok;
        }
        if (price == 0 && sender.FreeNickUsed) return Replies.NickChangeCostsCoins;
        var profile = await Profiles.LoadProfile(transaction, sender);
        var canPay = price == 0 || profile?.GetInteger(ProfileKeys.Coins) >= price;
        if (!canPay) return Replies.False;
        if (await AccountTable.FindByNick(transaction, nick) is { } otherAccount && otherAccount.Id != sender.Id) return Replies.False;
        await AccountTable.RenameAccount(transaction, sender, nick);
        if (profile != null) await SaveNickChange(transaction, sender, profile, nick, price);
        return Replies.Ok;
    }

    private static async Task SaveNickChange(Transaction transaction, Account account, Profile profile, string nick, int price)
    {
        profile[ProfileKeys.PlayerName] = nick;
        profile[ProfileKeys.IsFreeNickChangeKey] = "1";
        if (price > 0) profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - price);
        await Profiles.SaveProfile(transaction, account, profile);
    }
}
