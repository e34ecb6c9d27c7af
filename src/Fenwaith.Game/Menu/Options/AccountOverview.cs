namespace Fenwaith.Game;

/// <summary>What the account page shows about the player's account.</summary>
/// <param name="Mail">The player's email address, in lower case. Empty if they haven't entered any.</param>
/// <param name="LinkedName">The player's name at the linked external service, which may be empty. Null if none is linked.</param>
public sealed record AccountDetails(string Nick, string Mail, bool HasPassword, string? LinkedName);

/// <summary>The first view of the account page, with the player's rank and the current values of all settings.</summary>
public sealed class AccountOverview
{
    private const string MaskedPassword = "\u2022\u2022\u2022\u2022\u2022\u2022\u2022\u2022";

    public required InsigniaView RankView { get; init; }
    /// <summary>The player's name at the top of the page.</summary>
    public required Label UserLabel { get; init; }
    /// <summary>The player's name in the list of settings.</summary>
    public required Label NickLabel { get; init; }
    public required Label PasswordLabel { get; init; }
    public required Label MailLabel { get; init; }

    /// <summary>Shows which account at an external service, such as a social network, is linked to the player's.</summary>
    public required Label SocialLabel { get; init; }

    public void Show(AccountDetails account)
    {
        var noPassword = account.LinkedName == null ? UiText.NoneYet : UiText.NotNeeded;
        UserLabel.Text = NickLabel.Text = PlayerName.EscapeMarkup(account.Nick);
        PasswordLabel.Text = account.HasPassword ? MaskedPassword : noPassword;
        MailLabel.Text = account.Mail == "" ? UiText.NoneYet : account.Mail;
        RankView.Show(RankLevel.FromPoints(UserSettings.Instance.RankPoints));
        SocialLabel.Text = account.LinkedName switch
        {
            null => UiText.ConnectWith,
            "" => UiText.Connected,
            var serviceName => UiText.ConnectedAs.Format(RichText.Escape(serviceName)),
        };
    }
}
