namespace Fenwaith.Game;

/// <summary>Messages that the main menu shows after certain battles, for example the offer to choose a name.</summary>
internal static class AfterBattleOffers
{
    private const string FreeNickShownKey = "isShowFreeNick", SocialOfferShownKey = "isShowSendInfo";
    private const int BattlesBeforeNickOffer = 6, BattlesBeforeSocialOffer = 8, BattlesBeforeEmailOffer = 12;

    /// <summary>Elite vehicles and the premium account are each advertised after one battle in this many, on average.</summary>
    private const int BattlesPerAd = 39;

    /// <summary>
    /// Whether to suggest linking an account at an external service. False if one is already linked or the server supports none.
    /// </summary>
    private static bool CanLinkExternalAccount =>
        !UserSettings.Instance.ServiceLink.Exists
        && !BackEndManager.Session.HasAcceptedLinkOffer
        && SupportedServices.First != SocialId.None;

    /// <summary>
    /// Shows the message that is due, if any, once all other windows and the chat panel are closed. Otherwise, it would cover them.
    /// </summary>
    public static IEnumerator<Wait> ShowWhenReady()
    {
        do yield return Wait.ForSeconds(1);
        while (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame);
        Show(UserSettings.Instance.LifetimeTotals.CountBattles());
    }

    private static void Show(int battleCount)
    {
        switch (battleCount)
        {
            case BattlesBeforeNickOffer when !UserSettings.Instance.IsFreeNickChange && IsFirstTime(FreeNickShownKey):
                Preferences.Set(FreeNickShownKey, 1);
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesBeforeSocialOffer when CanLinkExternalAccount && IsFirstTime(SocialOfferShownKey):
                Preferences.Set(SocialOfferShownKey, 1);
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SupportedServices.First);
                break;
            case BattlesBeforeEmailOffer when GameServer.CanSendMail && ServerLogin.Mail == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            case not 1: // players see no offers after their first battle
                if (!SeasonalGreeting.Show()) ShowRandomAd();
                break;
        }
    }

    private static bool IsFirstTime(string preferenceKey) => Preferences.GetInteger(preferenceKey) != 1;

    private static void ShowRandomAd()
    {
        var randomNumber = Dice.NextInteger(1, BattlesPerAd + 1);
        if (ShopPanelController.Instance is not { IsOpen: false }) return; // the player may have opened the shop already
        var ownsAllEliteVehicles = Products.GetProducts(ShoppingEnum.AceTank)
            .All(static product => product.IsOwned(UserSettings.Instance.OwnedVehicles));
        if (randomNumber == 1 && !ownsAllEliteVehicles) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (randomNumber == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }
}
