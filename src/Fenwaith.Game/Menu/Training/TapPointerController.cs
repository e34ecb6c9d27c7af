namespace Fenwaith.Game;

/// <summary>
/// A tour of the menu for new players: a hand points at one button after another until the player has pressed each of them once. They earn
/// coins by pressing them, except for buttons that lead to another one or back.
/// </summary>
public sealed class TapPointerController : Component, IRegistered
{
    public const string HandTemplatePath = "DynaUI/TapPointer", RewardTemplatePath = "DynaUI/TapPointerReward";
    public const int Price = 250;
    public const float RewardDisplaySeconds = 2.5f;

    private PointedButton? _current;
    private Node? _rewardMessage;

    public static TapPointerController? Instance => Registry<TapPointerController>.NewestComponent;

    /// <summary>
    /// Points at the first button that the player hasn't pressed yet. Back buttons are skipped, because they only exist while a page is
    /// open.
    /// </summary>
    public void ShowTapPointer()
    {
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if (!TourProgress.IsPending(i)) continue;
            if (i == _current?.Index) return;
            if (TapPointer.All[i].Button == TapPointer.BackButton) continue;
            if (TapPointer.All[i].IsAlreadyDone) Complete(i, isRewarded: true);
            else PointAtButton(i);
            return;
        }
        HidePointer();
        TapHereIndicator.Instance?.PlayAnimation();
    }

    /// <summary>Counts a back button as pressed when its page closes, whether by a click, the Escape key or a swipe.</summary>
    public void CheckBackPointer(string panelName)
    {
        if (_current is not { Index: var index }) return;
        var tapPointer = TapPointer.All[index];
        if (tapPointer.Button == TapPointer.BackButton && tapPointer.Panel == panelName) Complete(index, isRewarded: false);
    }

    /// <summary>
    /// Counts a button as pressed, and points at the next one of the same lesson. Also pays for following buttons that the player no longer
    /// needs, and shows all coins in one message.
    /// </summary>
    private void Complete(int index, bool isRewarded)
    {
        HidePointer();
        var earnedCoins = 0;
        int? nextIndex = index;
        while (nextIndex is { } doneIndex && (doneIndex == index || TapPointer.All[doneIndex].IsAlreadyDone))
        {
            if (isRewarded || doneIndex != index) earnedCoins += PayReward();
            nextIndex = TourProgress.Complete(doneIndex);
        }
        if (nextIndex != null) PointAtButton(nextIndex.Value);
        if (earnedCoins > 0) ShowReward(earnedCoins);
    }

    private static int PayReward()
    {
        UserManager.Instance.Wallet.AddCoins(Price);
        BackEndManager.Instance?.Wallet.ReportIncome(0, Price, ChangeAccountPrice.TapPointer);
        return Price;
    }

    private void ShowReward(int coins)
    {
        MenuSounds.PlayPurchase();
        _rewardMessage?.Destroy(); // the previous message may still be fading
        _rewardMessage = Library.Find<Template>(RewardTemplatePath)?.Instantiate(Scenes.Root);
        _rewardMessage?.Get<AmountRow>()?.Show(coins);
        _rewardMessage?.Destroy(RewardDisplaySeconds);
    }

    /// <summary>Points at a button, or at another button that the player has to press first.</summary>
    /// <param name="pressedButton">Name of the other button, if the player has just pressed it.</param>
    private void PointAtButton(int index, string pressedButton = "")
    {
        HidePointer();
        var tapPointer = TapPointer.All[index];
        var (panelName, buttonName) = GetNextButton(tapPointer, pressedButton);
        if (Scenes.Find(panelName)?.Find(buttonName) is not { } buttonNode) return;
        if (Library.Find<Template>(HandTemplatePath) is not { } handTemplate) return;
        _current = new(index, handTemplate.Instantiate(buttonNode), buttonNode.Get<Button>(), OnPressed);
        _current.Button?.Clicked += _current.OnPressed;

        void OnPressed()
        {
            if (buttonName != tapPointer.Button) PointAtButton(index, buttonName);
            else if (buttonName != TapPointer.BackButton) Complete(index, isRewarded: true); // back buttons count when their page closes
        }
    }

    /// <summary>Returns the names of the button that the player has to press next, and of its panel.</summary>
    private static (string Panel, string Button) GetNextButton(TapPointer tapPointer, string pressedButton)
    {
        var (_, panelName, buttonName, firstButton) = tapPointer;
        if (tapPointer.IsInMenuList && MenuPanelController.Instance is { ShowNow: false }) return ("TopPanel", TapPointer.MenuButton);
        var isFirstButtonDue = firstButton != "" && firstButton != pressedButton;
        return isFirstButtonDue && UpgradeuUI.Instance is not { IsShowingRunningUpgrade: true }
            ? (panelName, firstButton)
            : (panelName, buttonName);
    }

    private void HidePointer()
    {
        if (_current is not { } current) return;
        current.Button?.Clicked -= current.OnPressed;
        current.Hand.Destroy();
        _current = null;
    }

    /// <param name="Index">Index into <see cref="TapPointer.All"/>.</param>
    /// <param name="OnPressed">Called when the player presses the button.</param>
    private sealed record PointedButton(int Index, Node Hand, Button? Button, Action OnPressed);
}
