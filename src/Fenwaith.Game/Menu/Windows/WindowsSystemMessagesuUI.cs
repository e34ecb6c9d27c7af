namespace Fenwaith.Game;

/// <summary>
/// The main menu's message window. To show a message, open the window with <see cref="WindowManager.ShowWindowSystemMessage"/> and call one
/// of these methods. See WindowsSystemMessagesuUI.Account.cs for messages about the player's account.
/// </summary>
public sealed partial class WindowsSystemMessagesuUI : MessageWindow
{
    private const double ConnectingTimeoutSeconds = 30, PollIntervalSeconds = 0.1;

    public void SetVRInfo() => Show(SystemMessages.RatingInfo);
    public void SetChritsmas() => Show(SystemMessages.Christmas);
    public void SetNewYear() => Show(SystemMessages.NewYear);
    public void ShowQuitPanel() => Show(SystemMessages.Quit, QuitGame);

    private static void QuitGame()
    {
        UserSettings.Instance.daoManager.SavePreferencNow();
        if (MenuManager.Instance is { } menu) menu.QuitGame();
        else App.Quit();
    }

    // ---- connection to the server ----

    public void SetLabelConnectingToServer()
    {
        Show(SystemMessages.Connecting);
        RunIfStillShown(ConnectingTimeoutSeconds, SystemMessages.Connecting, SetLabelNotConnectingToServer);
    }

    public void SetLabelNotConnectingToServer() => Show(SystemMessages.ConnectionFailed);
    public void SetLabelCheckConnection() => Show(SystemMessages.ConnectionProblem);
    public void SetLabelUnknownServer() => Show(SystemMessages.UnknownServer);
    public void SetDifferentNetVersion() => Show(SystemMessages.DifferentNetVersion);
    public void SetLabelOutDateVersion() => Show(SystemMessages.GameOutdated, OnClickUpdateButton);

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    private static void OnClickUpdateButton()
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) QuitGame();
    }

    // ---- links ----

    public void ShowNoSuchPage() => Show(SystemMessages.NoSuchPage);

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        Field.Entry.Text = address;
        Field.Entry.Focus();
    }

    // ---- shop and vehicles ----

    public void ShowNotEnoughGold() => Show(SystemMessages.NotEnoughGold, static () => OnClickGoShopping(ShoppingEnum.Golds));
    public void ShowNotEnoughCoins() => Show(SystemMessages.NotEnoughCoins, static () => OnClickGoShopping(ShoppingEnum.Coins));
    public void SetLabelBuyPlatinum() => Show(SystemMessages.BuyPremium, static () => OnClickGoShopping(ShoppingEnum.PremiumAccount));
    public void SetLabelBuyAcetank() => Show(SystemMessages.BuyElite, static () => OnClickGoShopping(ShoppingEnum.AceTank));
    private static void OnClickGoShopping(ShoppingEnum shopPage) => ShopPanelController.Instance?.Open(shopPage);

    /// <param name="exchangeGold">Exchanges the gold for coins.</param>
    public void ShowExchangeAll(int coins, Action exchangeGold) =>
        Show(SystemMessages.ExchangeAll, exchangeGold, values: NumberFormatter.FormatGrouped(coins));

    public void ShowPurchaseFailed() => Show(SystemMessages.PurchaseFailed);
    public void ShowNothingToRestore() => Show(SystemMessages.NothingToRestore);

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    public void ShowPromotion(CommercialSettings game, Action onAnswered)
    {
        var message = SystemMessages.Promotion with
        {
            Title = Phrase.FromText(game.Name),
            NoLabel = CommercialSettings.GetRefusalText(),
        };
        Show(message, () => OnClickPromotion(game, onAnswered), onAnswered);
    }

    private static void OnClickPromotion(CommercialSettings game, Action onAnswered)
    {
        UserSettings.Instance.CommercialTapped = true;
        BackEndManager.Instance?.Developers.SendAnalytics("Click to " + game.Name);
        App.OpenLink(game.WebAddress);
        onAnswered();
    }

    public void ShowDroneWithoutWeapon() => Show(SystemMessages.NoWeapon, OnClickChooseCannon, BattleLauncher.StartSoloBattle);

    /// <summary>Opens the list of cannons for the selected vehicle, starting with the one that the vehicle comes with.</summary>
    private static void OnClickChooseCannon()
    {
        var defaultCannon = TankManager.Instance.GetDefaultPrimaryWeapon(UserSettings.Instance.SelectedTankId);
        UpgradeuUI.Instance?.ShowWeapon(defaultCannon);
    }

    /// <param name="tankId">The vehicle that currently carries the weapon.</param>
    /// <param name="moveWeapon">Moves the weapon to the selected vehicle.</param>
    public void ShowRemoveWeaponFromOtherDrones(int tankId, Action moveWeapon) =>
        Show(SystemMessages.WeaponInUse, moveWeapon, values: TankManager.Instance.GetTank(tankId).Name);

    // ---- clans and moderation ----

    /// <param name="requiredBattles">Number of battles that are required to found a clan.</param>
    public void ShowClanCreateDenied(int requiredBattles) => Show(SystemMessages.ClanCreateDenied, values: requiredBattles);

    public void SetReallyLeaveFromClan(Action leaveClan) => Show(SystemMessages.LeaveClan, leaveClan);
    public void SetHandOverClan(string nick, Action handOverClan) =>
        Show(SystemMessages.HandOverClan, handOverClan, values: PlayerName.EscapeMarkup(nick));
    public void SetDismissClan(Action disbandClan) => Show(SystemMessages.DismissClan, disbandClan);

    public void SetLabelBanSuccesfull(string nick, bool isBanned) =>
        Show(isBanned ? SystemMessages.BanSuccesfull : SystemMessages.BanRefused, values: PlayerName.EscapeMarkup(nick));

    // ---- motion controller ----

    public void SetLabelSetupBlaster() => Show(SystemMessages.SetUpController, OnClickSetupBlaster);

    private void OnClickSetupBlaster()
    {
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) ShowLabelWaitingForBlaster();
        else ShowLabelBlasterPermisions();
    }

    public void ShowLabelBlasterPermisions() => Show(SystemMessages.ControllerPermission, OnClickPermissionBlaster);

    private static void OnClickPermissionBlaster() =>
        ExternalServices.Permissions.RequestPermission(IMotionController.Permission, static isGranted =>
        {
            if (!isGranted) return;
            ExternalServices.MotionController.Start();
            WindowManager.ShowWindowSystemMessage()?.ShowLabelWaitingForBlaster();
        });

    public void ShowLabelWaitingForBlaster()
    {
        Show(SystemMessages.ControllerWaiting);
        Begin(WaitForController());
    }

    /// <summary>Waits until the motion controller is connected or the player closes the window.</summary>
    private IEnumerator<Wait> WaitForController()
    {
        while (IsLatest(SystemMessages.ControllerWaiting))
        {
            if (ExternalServices.MotionController.IsConnected)
            {
                HideThis();
                GameWindow.ControllerKeys.Show<BlasterSetControls>()?.Show();
                yield break;
            }
            yield return Wait.ForSeconds(PollIntervalSeconds);
        }
    }
}
