namespace Fenwaith.Game;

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

    /// <summary>Dots if the player has chosen a password, otherwise a note that there is none or that none is needed.</summary>
    private static string ShownPassword
    {
        get
        {
            if (BackEndManager.Session.Login.HasOwnPassword) return MaskedPassword;
            return UserSettings.Instance.ServiceLink.Exists ? UiText.NotNeeded : UiText.NoneYet;
        }
    }

    public void Show()
    {
        var mail = MailForm.StoredMail;
        UserLabel.Text = NickLabel.Text = PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName);
        PasswordLabel.Text = ShownPassword;
        MailLabel.Text = mail == "" ? UiText.NoneYet : mail;
        RankView.Show(new UserRanking().Level);
        SocialLabel.Text = UserSettings.Instance.ServiceLink.Name switch
        {
            null => UiText.ConnectWith,
            "" => UiText.Connected,
            var serviceName => UiText.ConnectedAs.Format(RichText.Escape(serviceName)),
        };
    }
}
