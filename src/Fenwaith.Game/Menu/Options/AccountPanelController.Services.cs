namespace Fenwaith.Game;

/// <summary>Accounts of other services, as far as the server has named any.</summary>
public sealed partial class AccountPanelController
{
    /// <summary>What is connected, above the buttons that connect.</summary>
    public required Label SocialLabel { get; init; }

    private void ShowSocial() => SocialLabel.Text = SocialLink.Own switch
    {
        null => Words.ConnectWith,
        { Name: "" } => Words.Connected,
        var link => Words.ConnectedAs.With(RichText.Escape(link.Name)),
    };

    public static void OnClickLoginInGoogle() => Connect(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => Connect(SocialId.Facebook);

    /// <summary>One opens the account at a time.</summary>
    private static void Connect(SocialId kind)
    {
        if (SocialLink.Own == null) Ask();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(Ask);

        void Ask() => BackEndManager.Instance?.LoginToSocial(kind);
    }

    /// <summary>By its name, or by what opens it.</summary>
    public void OnClickUseOtherAccount() => Leave(() =>
    {
        if (SocialLink.Offered != SocialId.None) WindowManager.ShowPanelLogin();
        else Switch(View.OtherAccount);
    });
}
