namespace Fenwaith.Game;

// Shortcuts to the forms of the page.
public sealed partial class AccountPanelController
{
    public void SetLoginInfoMenu() => ShowOverview();
    public void CloseAccountPanel() => OnSignedIn();
    public void SendEmail() => OfferMail();
    public void OnClickChangeUser() => OtherAccount.SignIn();
    public static void OnClickGetCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);
    public static void PlayCashRegen() => MenuSounds.PlayPurchase();
    public static void OnClickLoginInGoogle() => BackEndManager.Instance?.Services.LinkOrReplace(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => BackEndManager.Instance?.Services.LinkOrReplace(SocialId.Facebook);

    public void SetLabelCreateAccount() => OfferNewAccount();
    public void SetLabelWrongPassword() => OtherAccount.Password.ShowError(UiText.WrongPassword);
    public void SetLabelIsBanned() => OtherAccount.Nick.ShowError(SystemMessages.IsBanned.Title);
    public void SetLabelNickExist() => Nick.Field.ShowError(SystemMessages.NickExists);
    public void SetLabelIncorrectNick() => ShowIncorrectNick();
    public void SetLabelIncorrectMail() => Mail.ShowIncorrectMail();
}
