namespace Fenwaith.Game;

/// <summary>Asks how the player wants to sign in to another account: through an external service, or with a name and password.</summary>
public sealed class PanelLoginDynauUI : Component
{
    private static AccountPanelController? AccountPage => AccountPanelController.Instance;
    public static bool IsValidInputValues => AccountPage is { OtherAccount.IsValid: true };

    public override void OnCreated() => UserAccount.Instance.Setup();

    public void OnClickLoginInGoogle() => LogIn(SocialId.GooglePlay);
    public void LoginToFacebook() => LogIn(SocialId.Facebook);

    public void OnClickLoginRegular()
    {
        HidePanel();
        AccountPage?.SwitchView(AccountPanelController.View.OtherAccount);
    }

    public void OnClickLoginInCancel() => HidePanel();
    public void HidePanel() => Fade.Hide(Node);

    private void LogIn(SocialId service)
    {
        HidePanel();
        BackEndManager.Instance?.Services.AskForSignIn(service, BackEndManager.Instance.Services.OpenLinkedAccount);
    }

    // ---- actions on the account page ----

    public static void OnClickSignInBackend()
    {
        if (IsValidInputValues) AccountPage?.SignIn();
    }

    public static void ForgotPassword() => AccountPage?.RequestCode();
}
