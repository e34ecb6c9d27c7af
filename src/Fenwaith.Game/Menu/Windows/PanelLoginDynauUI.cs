namespace Fenwaith.Game;

/// <summary>How the player wants to sign in to another account. Name and password have their place on the page of the account.</summary>
public sealed class PanelLoginDynauUI : Component
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    /// <summary>What stands on that page could open an account.</summary>
    public static bool IsValidInputValues => Account is { } page
        && RegexUtils.IsValidNick(page.OtherNick.Entry.Text.Trim())
        && RegexUtils.IsValidPassword(page.OtherPassword.Entry.Text);

    public override void Created() => UserAccount.Instance.Setup();

    public void OnClickLoginInGoogle() => LogIn(SocialId.GooglePlay);
    public void LoginToFacebook() => LogIn(SocialId.Facebook);

    public void OnClickLoginRegular()
    {
        HidePanel();
        Account?.Switch(AccountPanelController.View.OtherAccount);
    }

    public void OnClickLoginInCancel() => HidePanel();
    public void HidePanel() => Fade.Hide(Node);

    private void LogIn(SocialId kind)
    {
        HidePanel();
        BackEndManager.Instance?.LoginToSocial(kind, BackEndManager.Instance.LogInBySocial);
    }

    // ---- what the page does ----

    public static void OnClickSignInBackend()
    {
        if (IsValidInputValues) Account?.OnClickChangeUser();
    }

    public static void ForgotPassword() => Account?.OnClickForgotPassword();
}
