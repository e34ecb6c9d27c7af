namespace Fenwaith.Game;

/// <summary>Lets the player link an account at an external service, such as a social network, if the server supports any.</summary>
public sealed partial class AccountPanelController
{
    /// <summary>Shows which external account is linked to the player's.</summary>
    public required Label SocialLabel { get; init; }

    private void ShowSocialAccount() => SocialLabel.Text = SocialLink.Current switch
    {
        null => Words.ConnectWith,
        { Name: "" } => Words.Connected,
        var link => Words.ConnectedAs.With(RichText.Escape(link.Name)),
    };

    public static void OnClickLoginInGoogle() => LinkAccount(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => LinkAccount(SocialId.Facebook);

    /// <summary>Links an external account. Only one can be linked at a time, so the player has to confirm replacing it.</summary>
    private static void LinkAccount(SocialId kind)
    {
        if (SocialLink.Current == null) Ask();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(Ask);

        void Ask() => BackEndManager.Instance?.LoginToSocial(kind);
    }

    /// <summary>
    /// Lets the player sign in to a different account, by name or through an external service if the server supports one.
    /// </summary>
    public void OnClickUseOtherAccount() => Leave(() =>
    {
        if (SocialLink.FirstSupported != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });
}
