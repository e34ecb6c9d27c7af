namespace Fenwaith.Game;

/// <summary>The nickname under which others see the player. The account at the server has it, and the profile a copy.</summary>
public sealed class OwnNickname(UserSettings profile)
{
    /// <summary>Returns the account's name, or else the one in the profile, or else a new one. The profile then contains it too.</summary>
    public string UpdateFromAccount()
    {
        var accountName = Preferences.GetText(ProfileKeys.AccountName);
        var nick = ShortenOrCreate(accountName is { Length: > 0 } ? accountName : profile.PlayerName);
        profile.PlayerName = nick;
        return nick;
    }

    /// <summary>Makes sure that the profile and the account have the same name.</summary>
    public void SyncWithAccount()
    {
        var name = UpdateFromAccount();
        if (Preferences.GetText(ProfileKeys.AccountName) == "") Preferences.Set(ProfileKeys.AccountName, name);
    }

    /// <summary>Shortens a nickname that is too long, and creates one if there is none.</summary>
    public static string ShortenOrCreate(string? nick) => Shorten(string.IsNullOrEmpty(nick) ? NicknameGenerator.Create() : nick);

    /// <summary>Removes surrounding spaces from a nickname, and cuts it off at the maximum length.</summary>
    public static string Shorten(string nick)
    {
        nick = nick.Trim();
        return StringUtils.FirstNchars(nick, RegexUtils.IsClanNick(nick) ? TextRules.MaxClanNickLength : TextRules.MaxNickLength);
    }
}
