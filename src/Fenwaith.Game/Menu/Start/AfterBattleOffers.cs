namespace Fenwaith.Game;

/// <summary>Messages that the main menu shows after certain battles, for example the offer to choose a name.</summary>
internal sealed class AfterBattleOffers(UserSettings profile, ServerSession session)
{
    // Names of stored preferences, which can't be changed any more.
    private const string FreeNickShownKey = "isShowFreeNick", SocialOfferShownKey = "isShowSendInfo";
    private const int BattlesBeforeNickOffer = 6, BattlesBeforeSocialOffer = 8, BattlesBeforeEmailOffer = 12;
    // Elite vehicles are advertised once in this many battles on average, and so is the premium account.
    private const int BattlesPerAd = 39;

    private enum Offer { None, FirstNick, ExternalAccount, Email }

    private bool OwnsAllEliteVehicles =>
        Products.GetProducts(ShoppingEnum.AceTank).All(product => product.IsOwned(profile.OwnedVehicles));

    /// <summary>Shows the message that is due, if any, once no window or chat panel is open that it would cover.</summary>
    public IEnumerator<Wait> ShowWhenReady()
    {
        do yield return Wait.ForSeconds(1);
        while (GameWindow.IsAnyOpen || TeamPlay.HasReturnedFromTeamBattle);
        var battleCount = profile.LifetimeTotals.CountBattles();
        if (battleCount == 1) yield break; // players see no messages after their first battle
        var offer = ChooseOffer(battleCount);
        if (offer != Offer.None) Show(offer);
        else if (!SeasonalGreeting.TryShow()) ShowRandomAd();
    }

    private Offer ChooseOffer(int battleCount) => battleCount switch
    {
        BattlesBeforeNickOffer when !profile.HasUsedFreeNickChange && !WasShown(FreeNickShownKey) => Offer.FirstNick,
        BattlesBeforeSocialOffer when CanLinkExternalAccount() && !WasShown(SocialOfferShownKey) => Offer.ExternalAccount,
        BattlesBeforeEmailOffer when GameServer.CanSendMail && session.Login.Mail == "" => Offer.Email,
        _ => Offer.None,
    };

    private bool CanLinkExternalAccount() =>
        !profile.ServiceLink.Exists && !session.HasAcceptedLinkOffer && SupportedServices.First != SocialId.None;

    private static bool WasShown(string preferenceKey) => Preferences.GetInteger(preferenceKey) == 1;

    private static void Show(Offer offer)
    {
        if (offer == Offer.FirstNick) Preferences.Set(FreeNickShownKey, 1);
        if (offer == Offer.ExternalAccount) Preferences.Set(SocialOfferShownKey, 1);
        if (MenuMessageWindow.Open() is not { } window) return;
        if (offer == Offer.FirstNick) window.Nick.Ask();
        else if (offer == Offer.ExternalAccount) OfferToLink(window, SupportedServices.First);
        else window.Mail.Ask();
    }

    /// <summary>Asks before the player signs in, because they don't expect a game to open their browser.</summary>
    private static void OfferToLink(MenuMessageWindow window, SocialId service) =>
        window.Show(SystemMessages.SocialOffer, onYes: () => BackEndManager.Instance?.Services.AcceptOffer(service));

    private void ShowRandomAd()
    {
        var randomNumber = Dice.NextInteger(1, BattlesPerAd + 1);
        if (ShopPanelController.Instance is not { IsOpen: false }) return; // the player may have opened the shop already
        if (randomNumber == 1 && !OwnsAllEliteVehicles)
            MenuMessageWindow.Open()?.OfferShop(SystemMessages.BuyElite, ShopTab.AceTank);
        if (randomNumber == 2) MenuMessageWindow.Open()?.OfferShop(SystemMessages.BuyPremium, ShopTab.PremiumAccount);
    }
}
