namespace Fenwaith.Game;

/// <summary>Asks how the player wants to sign in to another account: through an external service, or with a name and password.</summary>
public class SignInMethodWindow : Component
{
    public override void OnCreated() => UserAccount.Instance.Setup();

    public void OnClickLoginInGoogle() => SignInWith(SocialId.GooglePlay);
    public void LoginToFacebook() => SignInWith(SocialId.Facebook);

    private void SignInWith(SocialId service)
    {
        HidePanel();
        BackEndManager.Instance?.Services.SignInWith(service);
    }

    public void OnClickLoginRegular()
    {
        HidePanel();
        AccountPanelController.Instance?.SwitchView(AccountPage.View.OtherAccount);
    }

    public void OnClickLoginInCancel() => HidePanel();
    public void HidePanel() => Fade.Hide(Node);
}
