namespace Fenwaith.Game;

/// <summary>What the menu says after certain battles, one thing at a time.</summary>
public sealed partial class StartManager
{
    internal const string QualityChosen = "isQualityChosen";
    private const string FreeNickShown = "isShowFreeNick", SocialShown = "isShowSendInfo";
    private const int BattlesToNick = 6, BattlesToSocial = 8, BattlesToMail = 12, OffersOneIn = 39;
    private const float FramesOfHighQuality = 20;

    public void ShowMessageAfterBattle() => Begin(TellAfterBattle());

    /// <summary>What the player reads there meanwhile may not come again.</summary>
    private static IEnumerator<Wait> TellAfterBattle()
    {
        do yield return Wait.Seconds(1);
        while (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame);
        AfterBattle();
    }

    private static void AfterBattle()
    {
        var (battles, settings) = (TankManager.Instance.GetAllBattles(), UserSettings.Instance);
        switch (battles)
        {
            case BattlesToNick when !settings.IsFreeNickChange && Once(FreeNickShown):
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesToSocial when CanLinkService && Once(SocialShown):
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SocialLink.Offered);
                break;
            case BattlesToMail when GameServer.SendsLetters && ServerLogin.Mail == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            case not 1: // the first battle has left enough to look at
                if (!BackEndManager.Greet()) Offer();
                break;
        }
    }

    /// <summary>An account of another service could open the player's own, and none does yet.</summary>
    private static bool CanLinkService =>
        SocialLink.Own == null && !BackEndManager.IsAutomaticLinkToSocial && SocialLink.Offered != SocialId.None;

    private static bool Once(string preference)
    {
        if (Preferences.Whole(preference) == 1) return false;
        Preferences.Set(preference, 1);
        return true;
    }

    /// <summary>Now and then, and only what can be bought.</summary>
    private static void Offer()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = false;
        var draw = Dice.Whole(1, OffersOneIn + 1);
        if (ShopPanelController.Instance is not { ShowNow: false }) return; // or he is there already
        var hasAllElites = Products.On(ShoppingEnum.AceTank).All(static product => product.IsOwned);
        if (draw == 1 && !hasAllElites) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (draw == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }

    /// <summary>
    /// The first battle has shown what this machine can do, unless the player has chosen for himself. It counts as soon as it is over:
    /// whoever finds it too slow closes the window, and does not come to the menu with it.
    /// </summary>
    internal static void ChooseQuality()
    {
        var isFirst = GameStats.Instance.GameAvgFps > 0 && TankManager.Instance.GetAllBattles() == 1;
        if (isFirst && Once(QualityChosen)) SetGraphicQuality();
    }

    public static void SetGraphicQuality() =>
        UserSettings.Instance.IsGameGraphicsLowQuality = GameStats.Instance.GameAvgFps <= FramesOfHighQuality;
}
