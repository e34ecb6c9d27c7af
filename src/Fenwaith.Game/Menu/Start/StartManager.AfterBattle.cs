namespace Fenwaith.Game;

/// <summary>Messages that the menu shows after certain battles, one at a time.</summary>
public sealed partial class StartManager
{
    internal const string QualityChosenKey = "isQualityChosen";
    private const string FreeNickShownKey = "isShowFreeNick", SocialShownKey = "isShowSendInfo";
    private const int BattlesToNick = 6, BattlesToSocial = 8, BattlesToMail = 12, BattlesPerOffer = 39;
    private const float MinHighQualityFps = 20;

    public void ShowMessageAfterBattle() => Begin(ShowMessageWhenFree());

    /// <summary>Waits until the player has closed other windows and the chat panel, since what they show may not appear again.</summary>
    private static IEnumerator<Wait> ShowMessageWhenFree()
    {
        do yield return Wait.Seconds(1);
        while (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame);
        ShowDueMessage();
    }

    private static void ShowDueMessage()
    {
        var (battles, settings) = (TankManager.Instance.GetAllBattles(), UserSettings.Instance);
        switch (battles)
        {
            case BattlesToNick when !settings.IsFreeNickChange && IsFirstTime(FreeNickShownKey):
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesToSocial when CanLinkService && IsFirstTime(SocialShownKey):
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SocialLink.FirstSupported);
                break;
            case BattlesToMail when GameServer.SendsMail && ServerLogin.Mail == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            case not 1: // after the first battle there is already enough to look at
                if (!BackEndManager.ShowGreeting()) ShowRandomOffer();
                break;
        }
    }

    /// <summary>Whether the player can still link an account of another service to their own.</summary>
    private static bool CanLinkService =>
        SocialLink.Current == null && !BackEndManager.IsAutomaticLinkToSocial && SocialLink.FirstSupported != SocialId.None;

    private static bool IsFirstTime(string preference)
    {
        if (Preferences.GetInteger(preference) == 1) return false;
        Preferences.Set(preference, 1);
        return true;
    }

    /// <summary>Occasionally advertises elite vehicles or the premium account, each after one battle in 39.</summary>
    private static void ShowRandomOffer()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = false;
        var draw = Dice.NextInteger(1, BattlesPerOffer + 1);
        if (ShopPanelController.Instance is not { ShowNow: false }) return; // or the player is already in the shop
        var hasAllElites = Products.GetProducts(ShoppingEnum.AceTank).All(static product => product.IsOwned);
        if (draw == 1 && !hasAllElites) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (draw == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }

    /// <summary>
    /// Chooses the graphics quality by the frame rate of the first battle, unless the player has already chosen. Called as soon as that
    /// battle is over, because players who find the game too slow close it and don't return to the menu.
    /// </summary>
    internal static void ChooseQuality()
    {
        var isFirst = GameStats.Instance.GameAvgFps > 0 && TankManager.Instance.GetAllBattles() == 1;
        if (isFirst && IsFirstTime(QualityChosenKey)) SetGraphicQuality();
    }

    public static void SetGraphicQuality() =>
        UserSettings.Instance.IsGameGraphicsLowQuality = GameStats.Instance.GameAvgFps <= MinHighQualityFps;
}
