namespace Fenwaith.Game;

/// <summary>Asks how the player wants to sign in to another account: through an external service, or with a name and password.</summary>
public sealed class PanelLoginDynauUI : Component
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    /// <summary>Whether the name and password that were entered on the account page are valid.</summary>
    public static bool IsValidInputValues => Account is { } page
        && RegexUtils.IsValidNick(page.OtherNick.Entry.Text.Trim())
        && RegexUtils.IsValidPassword(page.OtherPassword.Entry.Text);

    public override void Created() => UserAccount.Instance.Setup();

    public void OnClickLoginInGoogle() => LogIn(SocialId.GooglePlay);
    public void LoginToFacebook() => LogIn(SocialId.Facebook);

    public void OnClickLoginRegular()
    {
        HidePanel();
        Account?.SwitchView(AccountPanelController.View.OtherAccount);
    }

    public void OnClickLoginInCancel() => HidePanel();
    public void HidePanel() => Fade.Hide(Node);

    private void LogIn(SocialId kind)
    {
        HidePanel();
        BackEndManager.Instance?.LoginToSocial(kind, BackEndManager.Instance.LogInWithSocial);
    }

    // ---- actions on the account page ----

    public static void OnClickSignInBackend()
    {
        if (IsValidInputValues) Account?.OnClickChangeUser();
    }

    public static void ForgotPassword() => Account?.OnClickForgotPassword();
}
