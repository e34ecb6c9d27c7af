namespace Fenwaith.Game;

/// <summary>One method for each message that needs nothing but its values and the actions of its buttons.</summary>
public sealed class WindowsSystemMessagesuUI : MenuMessageWindow
{
    // Older names of members
    public void HideThis() => Hide();
    public void HidePanel() => Close();
    public bool ShowNow => IsOpen;
    public MessageField First => FirstField;
    public MessageField Second => SecondField;

    // The game and the server
    public void ShowQuitPanel() => Show(SystemMessages.Quit, GameExit.Quit);
    public void SetLabelOutDateVersion() => ShowOutdatedVersion();
    public void SetLabelConnectingToServer() => ShowConnecting();
    public void SetVRInfo() => Show(SystemMessages.RatingInfo);
    public void SetChritsmas() => Show(SystemMessages.Christmas);
    public void SetNewYear() => Show(SystemMessages.NewYear);
    public void SetLabelNotConnectingToServer() => Show(SystemMessages.ConnectionFailed);
    public void SetLabelCheckConnection() => Show(SystemMessages.ConnectionProblem);
    public void SetDifferentNetVersion() => Show(SystemMessages.DifferentNetVersion);

    // Shop and vehicles
    public void ShowNotEnoughGold() => OfferShop(SystemMessages.NotEnoughGold, ShoppingEnum.Golds);
    public void SetLabelBuyPlatinum() => OfferShop(SystemMessages.BuyPremium, ShoppingEnum.PremiumAccount);
    public void SetLabelBuyAcetank() => OfferShop(SystemMessages.BuyElite, ShoppingEnum.AceTank);
    public void ShowExchangeAll(int coins, Action exchangeGold) =>
        Show(SystemMessages.ExchangeAll, exchangeGold, values: NumberFormatter.FormatGrouped(coins));
    public void ShowDroneWithoutWeapon() =>
        Show(SystemMessages.NoWeapon, onYes: BattleLauncher.ChooseWeapon, onNo: BattleLauncher.StartSoloBattle);
    public void ShowRemoveWeaponFromOtherDrones(int tankId, Action moveWeapon) =>
        Show(SystemMessages.WeaponInUse, moveWeapon, values: Tanks.Get(tankId).Name);

    // Clans and moderation
    public void ShowClanCreateDenied(int requiredBattles) => Show(SystemMessages.ClanCreateDenied, values: requiredBattles);
    public void SetReallyLeaveFromClan(Action leaveClan) => Show(SystemMessages.LeaveClan, leaveClan);
    public void SetHandOverClan(string nick, Action handOverClan) =>
        Show(SystemMessages.HandOverClan, handOverClan, values: PlayerName.EscapeMarkup(nick));
    public void SetDismissClan(Action disbandClan) => Show(SystemMessages.DismissClan, disbandClan);
    public void SetLabelBanSuccesfull(string nick, bool isBanned) =>
        Show(isBanned ? SystemMessages.BanSuccesfull : SystemMessages.BanRefused, values: PlayerName.EscapeMarkup(nick));

    // The player's account
    public void SetLabelFreeNick() => Nick.Ask();
    public void SetLabelIncorrectNick() => Nick.AskAgain(SystemMessages.IncorrectNick);
    public void SetLabelNickExist() => Nick.AskAgain(SystemMessages.NickExists);
    public void SetLabelConfirmNick(string nick) => Show(SystemMessages.ConfirmNick, values: PlayerName.EscapeMarkup(nick));
    public void SetLabelSendAccountInfo() => Mail.Ask();
    public void SetLabelIncorrectMail() => Mail.AskAgain();
    public void SetLabelDuplicateAccount() => Show(SystemMessages.DuplicateAccount);
    public void SetLabelCheckEmailAccountInfo() => Show(SystemMessages.EmailSaved);
    public void SetLabelErrorSendPassword() => Show(SystemMessages.PasswordNotSent);
    public void SetLabelIsBanned() => ShowBanned();

    // Accounts at external services
    public void SetLabelGplusInactive(string error) => Show(SystemMessages.SignInFailed, values: error);
    public void ShowLabelConnectingToSocial() =>
        Show(SystemMessages.SocialConnecting, onNo: static () => BackEndManager.Instance?.Browser.Cancel());
    public void AutomaticLoginToSocialAccount(SocialId service) =>
        Show(SystemMessages.SocialOffer, () => BackEndManager.Instance?.Services.AcceptOffer(service));
    public void ShowLabelConnectedToSocial() => Show(SystemMessages.SocialAccountConnected);
    public void ShowLabelNotConnectedToSocial() => Show(SystemMessages.SocialConnectionFailed);
    public void ShowLabelSocialAlreadyConnected() => Show(SystemMessages.SocialAccountTaken);
    public void SetLabelNotGoogleAccount(Action linkAccount) => Show(SystemMessages.NoSuchAccount, linkAccount);

    // Motion controller
    public void SetLabelSetupBlaster() => Controller.Offer();
    public void ShowLabelBlasterPermisions() => Controller.AskForPermission();
    public void ShowLabelWaitingForBlaster() => Controller.Connect();
}
