using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The nickname under which others see the player.</summary>
public sealed class OwnNickname(UserSettings profile)
{
    /// <summary>
    /// Stores the player's name in the profile, and returns it. The account's name takes precedence over the profile's, which may be a
    /// random one from before the first login. Without either, a new name is created.
    /// </summary>
    public string Store()
    {
        var accountName = Preferences.GetText(ProfileKeys.AccountName);
        return profile.PlayerName = ShortenOrCreate(accountName is { Length: > 0 } ? accountName : profile.PlayerName);
    }

    /// <summary>Like <see cref="Store"/>. If the account has no name yet, it gets the same one.</summary>
    public void StoreForAccount()
    {
        var name = Store();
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
