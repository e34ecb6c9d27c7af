namespace Fenwaith.Game;

/// <summary>Accounts of other services, if the server supports any.</summary>
public sealed partial class AccountPanelController
{
    /// <summary>Shows which account is linked, above the buttons that link one.</summary>
    public required Label SocialLabel { get; init; }

    private void ShowSocialAccount() => SocialLabel.Text = SocialLink.Current switch
    {
        null => Words.ConnectWith,
        { Name: "" } => Words.Connected,
        var link => Words.ConnectedAs.With(RichText.Escape(link.Name)),
    };

    public static void OnClickLoginInGoogle() => Connect(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => Connect(SocialId.Facebook);

    /// <summary>Links an account. Only one can be linked at a time, so the player is asked before it is replaced.</summary>
    private static void Connect(SocialId kind)
    {
        if (SocialLink.Current == null) Ask();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(Ask);

        void Ask() => BackEndManager.Instance?.LoginToSocial(kind);
    }

    /// <summary>Lets the player sign in to another account, by name or through another service if the server supports one.</summary>
    public void OnClickUseOtherAccount() => Leave(() =>
    {
        if (SocialLink.FirstSupported != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });
}
