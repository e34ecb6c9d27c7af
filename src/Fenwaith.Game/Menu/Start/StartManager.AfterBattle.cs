namespace Fenwaith.Game;

/// <summary>Messages that the main menu shows after certain battles, for example the offer to choose a name.</summary>
public sealed partial class StartManager
{
    internal const string QualityChosenKey = "isQualityChosen";
    private const string FreeNickShownKey = "isShowFreeNick", SocialOfferShownKey = "isShowSendInfo";
    private const int BattlesBeforeNickOffer = 6, BattlesBeforeSocialOffer = 8, BattlesBeforeEmailOffer = 12, BattlesPerOffer = 39;
    private const float MinHighQualityFps = 20;

    public void ShowMessageAfterBattle() => Begin(ShowMessageWhenReady());

    /// <summary>Waits until all other windows and the chat panel are closed, so that the message doesn't cover them.</summary>
    private static IEnumerator<Wait> ShowMessageWhenReady()
    {
        do yield return Wait.ForSeconds(1);
        while (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame);
        ShowDueMessage();
    }

    private static void ShowDueMessage()
    {
        var (battleCount, settings) = (TankManager.Instance.GetAllBattles(), UserSettings.Instance);
        switch (battleCount)
        {
            case BattlesBeforeNickOffer when !settings.IsFreeNickChange && TryMarkAsDone(FreeNickShownKey):
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesBeforeSocialOffer when CanLinkExternalAccount && TryMarkAsDone(SocialOfferShownKey):
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(LinkedAccount.FirstSupportedService);
                break;
            case BattlesBeforeEmailOffer when GameServer.CanSendMail && ServerLogin.Mail == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            case not 1: // players see no offers after their first battle
                if (!BackEndManager.ShowGreeting()) ShowRandomOffer();
                break;
        }
    }

    /// <summary>
    /// Whether to suggest linking an account at an external service. False if one is already linked or the server supports none.
    /// </summary>
    private static bool CanLinkExternalAccount =>
        LinkedAccount.Current == null && !BackEndManager.IsAutomaticLinkToSocial && LinkedAccount.FirstSupportedService != SocialId.None;

    private static bool TryMarkAsDone(string preferenceKey)
    {
        if (Preferences.GetInteger(preferenceKey) == 1) return false;
        Preferences.Set(preferenceKey, 1);
        return true;
    }

    /// <summary>Occasionally advertises elite vehicles or the premium account, each after one battle in 39 on average.</summary>
    private static void ShowRandomOffer()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = false;
        var randomNumber = Dice.NextInteger(1, BattlesPerOffer + 1);
        if (ShopPanelController.Instance is not { ShowNow: false }) return; // the player may have opened the shop already
        var ownsAllEliteVehicles = Products.GetProducts(ShoppingEnum.AceTank).All(static product => product.IsOwned);
        if (randomNumber == 1 && !ownsAllEliteVehicles) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (randomNumber == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }

    /// <summary>
    /// Chooses the graphics quality by the frame rate of the player's first battle, unless they have already chosen it. Called as soon as
    /// that battle is over, because players who find the game too slow may quit without returning to the menu.
    /// </summary>
    internal static void ChooseQuality()
    {
        var isFirstBattle = GameStats.Instance.GameAvgFps > 0 && TankManager.Instance.GetAllBattles() == 1;
        if (isFirstBattle && TryMarkAsDone(QualityChosenKey)) SetGraphicQuality();
    }

    public static void SetGraphicQuality() =>
        UserSettings.Instance.IsGameGraphicsLowQuality = GameStats.Instance.GameAvgFps <= MinHighQualityFps;
}
