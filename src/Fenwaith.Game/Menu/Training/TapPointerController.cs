namespace Fenwaith.Game;

/// <summary>
/// A tour of the menu for new players: a hand points at one button after another until the player has pressed each of them once. They get
/// coins for each, but not for detours to a button or for the way back.
/// </summary>
public sealed class TapPointerController : Component, IRegistered
{
    public const string HandPath = "DynaUI/TapPointer", RewardPath = "DynaUI/TapPointerReward";
    public const int Price = 250;
    public const float RewardSeconds = 2.5f;

    private const int Nothing = -1;

    private int _shownIndex = Nothing;

    /// <summary>Coins that the player hasn't been told about yet.</summary>
    private int _earnedCoins;
    private Node? _hand, _reward;
    private Button? _button;
    private Action? _onPressed;

    public static TapPointerController? Instance => Registry<TapPointerController>.Newest;

    /// <summary>
    /// Points at the first button that the player hasn't pressed yet. Back buttons are skipped, because they only exist on an open page: a
    /// player who closed the game there would be stuck.
    /// </summary>
    public void ShowTapPointer()
    {
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if ((UserSettings.Instance.HelpHand & 1 << i) == 0) continue;
            if (i == _shownIndex) return;
            if (TapPointer.All[i].Button == TapPointer.BackButton) continue;
            PointAt(i);
            return;
        }
        HidePointer();
        TapHereIndicator.Instance?.PlayAnimation();
    }

    /// <summary>Counts a back button as pressed when its page is closed, whether by the button, Escape or a swipe.</summary>
    public void CheckBackPointer(string panel)
    {
        if (_shownIndex == Nothing) return;
        var pointer = TapPointer.All[_shownIndex];
        if (pointer.Button == TapPointer.BackButton && pointer.Panel == panel) AdvanceTour();
    }

    /// <summary>Points at a button, or first at another one that leads to it.</summary>
    /// <param name="pressed">Name of that other button, once the player has pressed it.</param>
    private void PointAt(int pointer, string pressed = "")
    {
        HidePointer();
        var next = TapPointer.All[pointer];
        var (_, panel, name, first) = next;
        if (next.IsDoneAlready)
        {
            _shownIndex = pointer;
            PayReward();
            return;
        }
        if (next.IsInList && MenuPanelController.Instance is { ShowNow: false }) (panel, name) = ("TopPanel", TapPointer.MenuButton);
        else if (first != "" && first != pressed && UpgradeuUI.Instance is not { IsShowingRunningUpgrade: true }) name = first;
        if (Scenes.Find(panel)?.Find(name) is not { } target || Library.Find<Template>(HandPath) is not { } hand) return;
        _shownIndex = pointer;
        _hand = hand.Instantiate(target);
        _onPressed = () =>
        {
            if (name != next.Button) PointAt(pointer, name);
            else if (name != TapPointer.BackButton) PayReward(); // back buttons count when the page is closed, however that happens
        };
        _button = target.Get<Button>();
        _button?.Clicked += _onPressed;
    }

    private void HidePointer()
    {
        _button?.Clicked -= _onPressed;
        _hand?.Destroy();
        _shownIndex = Nothing;
        _hand = null;
        _button = null;
        _onPressed = null;
    }

    private void PayReward()
    {
        UserManager.Instance.AddCoins(Price);
        BackEndManager.Instance?.AddGoldsAndCoins(0, Price, ChangeAccountPrice.TapPointer);
        _earnedCoins += Price;
        AdvanceTour(); // if the next button counts as pressed already, both are paid together
        if (_earnedCoins > 0) ShowReward();
    }

    private void ShowReward()
    {
        MenuManager.Instance?.PlayAudioCashRegen();
        _reward?.Destroy(); // the previous reward may still be fading
        _reward = Library.Find<Template>(RewardPath)?.Instantiate(Scenes.Root);
        _reward?.Get<AmountLine>()?.Show(_earnedCoins);
        _reward?.Destroy(RewardSeconds);
        _earnedCoins = 0;
    }

    private void AdvanceTour()
    {
        var (pressed, next) = (_shownIndex, _shownIndex + 1);
        UserSettings.Instance.HelpHand &= ~(1 << pressed);
        BackEndManager.Instance?.SaveTapPointer();
        if (next < TapPointer.All.Length && TapPointer.All[next].Lesson == TapPointer.All[pressed].Lesson) PointAt(next);
        else HidePointer();
    }
}
