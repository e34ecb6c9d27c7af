namespace Fenwaith.Game;

/// <summary>Lets the player link an account at an external service, such as a social network, if the server supports any.</summary>
public sealed partial class AccountPanelController
{
    /// <summary>Shows which external account is linked to the player's.</summary>
    public required Label SocialLabel { get; init; }

    private void ShowSocialAccount() => SocialLabel.Text = LinkedAccount.Current switch
    {
        null => UiText.ConnectWith,
        { Name: "" } => UiText.Connected,
        var linkedAccount => UiText.ConnectedAs.Format(RichText.Escape(linkedAccount.Name)),
    };

    public static void OnClickLoginInGoogle() => LinkAccount(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => LinkAccount(SocialId.Facebook);

    /// <summary>Links an external account. Only one can be linked at a time, so the player has to confirm replacing it.</summary>
    private static void LinkAccount(SocialId service)
    {
        if (LinkedAccount.Current == null) StartLinking();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(StartLinking);

        void StartLinking() => BackEndManager.Instance?.LoginToSocial(service);
    }

    /// <summary>
    /// Lets the player sign in to a different account, by name or through an external service if the server supports one.
    /// </summary>
    public void OnClickUseOtherAccount() => SwitchAccount(() =>
    {
        if (LinkedAccount.FirstSupportedService != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });
}
