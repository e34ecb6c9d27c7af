namespace Fenwaith.Game;

/// <summary>Messages that the main menu shows after certain battles, for example the offer to choose a name.</summary>
internal static class AfterBattleOffers
{
    // Names of stored preferences, which can't be changed any more.
    private const string FreeNickShownKey = "isShowFreeNick", SocialOfferShownKey = "isShowSendInfo";
    private const int BattlesBeforeNickOffer = 6, BattlesBeforeSocialOffer = 8, BattlesBeforeEmailOffer = 12;
    private const int BattlesPerAd = 39; // on average, for elite vehicles as well as for the premium account

    /// <summary>Whether to suggest linking an external account: there is none yet, and the server supports it.</summary>
    private static bool CanLinkExternalAccount =>
        !UserSettings.Instance.ServiceLink.Exists
        && !BackEndManager.Session.HasAcceptedLinkOffer
        && SupportedServices.First != SocialId.None;

    private static bool OwnsAllEliteVehicles => Products.GetProducts(ShoppingEnum.AceTank)
        .All(static product => product.IsOwned(UserSettings.Instance.OwnedVehicles));

    /// <summary>Shows the message that is due, if any, once no window or chat panel is open that it would cover.</summary>
    public static IEnumerator<Wait> ShowWhenReady()
    {
        do yield return Wait.ForSeconds(1);
        while (GameWindow.IsAnyOpen || TeamPlay.BackFromTeamGame);
        Show(UserSettings.Instance.LifetimeTotals.CountBattles());
    }

    private static void Show(int battleCount)
    {
        if (battleCount == 1) return; // players see no offers after their first battle
        var isOfferShown = battleCount switch
        {
            BattlesBeforeNickOffer => TryOfferNick(),
            BattlesBeforeSocialOffer => TryOfferExternalAccount(),
            BattlesBeforeEmailOffer => TryOfferEmail(),
            _ => false,
        };
        if (!isOfferShown && !SeasonalGreeting.Show()) ShowRandomAd();
    }

    private static bool TryOfferNick()
    {
        if (NickForm.HasUsedFreeChange || !TryMarkAsShown(FreeNickShownKey)) return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
        return true;
    }

    private static bool TryOfferExternalAccount()
    {
        if (!CanLinkExternalAccount || !TryMarkAsShown(SocialOfferShownKey)) return false;
        WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SupportedServices.First);
        return true;
    }

    private static bool TryOfferEmail()
    {
        if (!GameServer.CanSendMail || BackEndManager.Session.Login.Mail != "") return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
        return true;
    }

    /// <returns>False if the offer has been shown before.</returns>
    private static bool TryMarkAsShown(string preferenceKey)
    {
        if (Preferences.GetInteger(preferenceKey) == 1) return false;
        Preferences.Set(preferenceKey, 1);
        return true;
    }

    private static void ShowRandomAd()
    {
        var randomNumber = Dice.NextInteger(1, BattlesPerAd + 1);
        if (ShopPanelController.Instance is not { IsOpen: false }) return; // the player may have opened the shop already
        if (randomNumber == 1 && !OwnsAllEliteVehicles) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (randomNumber == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }
}
