namespace Fenwaith.Server;

/// <summary>
/// Changes the passwords, email addresses and names of signed-in players, and links their accounts at other services.
/// <see cref="PasswordReset"/> helps those who have forgotten their password.
/// </summary>
internal sealed class AccountChanges(EndpointRouter endpoints, AccountMails mails)
{
    public void RegisterHandlers()
    {
        endpoints.Handle(Endpoints.ChangePassword, ChangePassword);
        endpoints.Handle(Endpoints.ChangeEmail, request => ChangeMail(request, request["nmail"]));
        endpoints.Handle(Endpoints.SendUserInfo, ChangeMailAndSendInfo);
        endpoints.HandleLockedWrite(Endpoints.ChangeNick, ChangeNick);
        endpoints.HandleLockedWrite(Endpoints.LinkServiceAccount, LinkService);
    }

    private async Task<EndpointReply> ChangePassword(EndpointRequest request)
    {
        var newPassword = request["npsw"];
        if (!TextRules.IsPassword(newPassword)) return Replies.False;
        var passwordHash = await Passwords.HashPassword(newPassword, request.SenderAddress);
        return await endpoints.Write(request, async (transaction, sender, _) =>
        {
            await AccountTable.SetPassword(transaction, sender, passwordHash);
            return Replies.Ok;
        });
    }

    private async Task<EndpointReply> ChangeMail(EndpointRequest request, string mail)
    {
        if (!TextRules.IsMail(mail)) return Replies.False;
        return await endpoints.Write(request, async (transaction, sender, _) =>
            await AccountTable.SetMail(transaction, sender, mail) ? Replies.Ok : Replies.False);
    }

    private async Task<EndpointReply> ChangeMailAndSendInfo(EndpointRequest request)
    {
        var reply = await ChangeMail(request, request["mail"]);
        if (reply != Replies.Ok) return reply;
        mails.TrySendAccountInfo(request.Sender, request["mail"], request.SenderAddress);
        return ""; // the game expects this instead of "OK"
    }

    /// <summary>Changes the player's name. The first change is free, and each later one costs coins.</summary>
    private static async Task<EndpointReply> ChangeNick(
        Transaction transaction, Account sender, EndpointRequest request)
    {
        var nick = request["nnick"];
        var wantsFreeChange = request["free"] == "1";
        if (!TextRules.IsAllowedNewNick(nick)) return Replies.False;
        if (AccountTable.GetNameKey(nick) == AccountTable.GetNameKey(sender.Nick))
        {
            // The player already has this name: only upper and lower case differ, or the game has repeated its request.
            await transaction.Execute("UPDATE account SET nick = @nick WHERE id = @Id", new { nick, sender.Id });
            return Replies.Ok;
        }

        if (wantsFreeChange && sender.FreeNickUsed) return Replies.NickChangeCostsCoins;
        var profile = await Profiles.LoadProfile(transaction, sender);
        var coins = profile?.GetInteger(ProfileKeys.Coins) ?? 0;
        if (!wantsFreeChange && coins < SharedPrices.NickChange) return Replies.False;
        var owner = await AccountTable.FindByNick(transaction, nick);
        var isTaken = owner != null && owner.Id != sender.Id; // players can return to their own former names
        if (isTaken) return Replies.False;

        await AccountTable.RenameAccount(transaction, sender, nick);
        if (profile == null) return Replies.Ok;
        profile[ProfileKeys.PlayerName] = nick;
        profile[ProfileKeys.HasUsedFreeNickChangeKey] = "1";
        if (!wantsFreeChange) profile.SetInteger(ProfileKeys.Coins, coins - SharedPrices.NickChange);
        await Profiles.SaveProfile(transaction, sender, profile);
        return Replies.Ok;
    }

    /// <summary>Links the player's account at another service, so that the player can sign in with it.</summary>
    /// <returns>If the service's account is already linked to another player, their name after the refusal.</returns>
    private static async Task<EndpointReply> LinkService(
        Transaction transaction, Account sender, EndpointRequest request)
    {
        var serviceSecret = request["goog"];
        if (await ServiceConfirmations.FindPlayerId(transaction, serviceSecret) is not { } id) return request.Refusal;
        var kind = request.GetInteger("acty");
        var ownerNick = await transaction.QueryFirst<string?>(
            "SELECT nick FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
        if (ownerNick != null && ownerNick != sender.Nick) return $"{Replies.False} {ownerNick}";

        await transaction.Execute(
            "UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
            new { kind, id, name = request.GetSanitizedValue("sNick"), account = sender.Id });
        await ServiceConfirmations.Delete(transaction, serviceSecret);
        return Replies.Ok;
    }
}
