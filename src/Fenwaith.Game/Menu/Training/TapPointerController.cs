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

    /// <summary>Coins that the player has earned in the tour but not been told about yet.</summary>
    private int _earnedCoins;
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
            if ((UserSettings.Instance.HelpHand & 1 << i) == 0) continue;
            if (i == _current?.Index) return;
            if (TapPointer.All[i].Button == TapPointer.BackButton) continue;
            PointAtButton(i);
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
        if (tapPointer.Button == TapPointer.BackButton && tapPointer.Panel == panelName) AdvanceTour(index);
    }

    /// <summary>Points at a button, or at another button that the player has to press first.</summary>
    /// <param name="pressedButton">Name of the other button, if the player has just pressed it.</param>
    private void PointAtButton(int pointerIndex, string pressedButton = "")
    {
        HidePointer();
        var tapPointer = TapPointer.All[pointerIndex];
        if (tapPointer.IsAlreadyDone)
        {
            PayReward(pointerIndex);
            return;
        }
        var (panelName, buttonName) = GetNextButton(tapPointer, pressedButton);
        if (Scenes.Find(panelName)?.Find(buttonName) is not { } buttonNode) return;
        if (Library.Find<Template>(HandTemplatePath) is not { } handTemplate) return;
        _current = new(pointerIndex, handTemplate.Instantiate(buttonNode), buttonNode.Get<Button>(), OnPressed);
        _current.Button?.Clicked += _current.OnPressed;

        void OnPressed()
        {
            if (buttonName != tapPointer.Button) PointAtButton(pointerIndex, buttonName);
            else if (buttonName != TapPointer.BackButton) PayReward(pointerIndex); // back buttons count when their page closes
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

    private void PayReward(int pressedIndex)
    {
        UserManager.Instance.Wallet.AddCoins(Price);
        BackEndManager.Instance?.Wallet.ReportIncome(0, Price, ChangeAccountPrice.TapPointer);
        _earnedCoins += Price;
        AdvanceTour(pressedIndex); // may skip further buttons, whose coins are then shown in the same message
        if (_earnedCoins > 0) ShowReward();
    }

    private void ShowReward()
    {
        MenuSounds.PlayPurchase();
        _rewardMessage?.Destroy(); // the previous message may still be fading
        _rewardMessage = Library.Find<Template>(RewardTemplatePath)?.Instantiate(Scenes.Root);
        _rewardMessage?.Get<AmountRow>()?.Show(_earnedCoins);
        _rewardMessage?.Destroy(RewardDisplaySeconds);
        _earnedCoins = 0;
    }

    private void AdvanceTour(int pressedIndex)
    {
        var nextIndex = pressedIndex + 1;
        UserSettings.Instance.HelpHand &= ~(1 << pressedIndex);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        if (nextIndex < TapPointer.All.Length && TapPointer.All[nextIndex].LessonNumber == TapPointer.All[pressedIndex].LessonNumber)
            PointAtButton(nextIndex);
        else HidePointer();
    }

    /// <param name="Index">Index into <see cref="TapPointer.All"/>.</param>
    /// <param name="OnPressed">Called when the player presses the button.</param>
    private sealed record PointedButton(int Index, Node Hand, Button? Button, Action OnPressed);
}
