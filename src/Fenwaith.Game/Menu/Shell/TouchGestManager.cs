namespace Fenwaith.Game;

/// <summary>The parts of the menu that a swipe can apply to.</summary>
public enum TouchGestTarget
{
    start, none, selectTank, news, vehicleInfo, options, buyCoins, upgrades, booster, purchasedCoin, selectNational, selectorTank,
    showRoom, eraSelector, login, teamPlay, chat, language, system, shopping, uiRightMenu,
}

/// <summary>Remembers which part of the menu swipes apply to at the moment. The pages detect their swipes themselves.</summary>
public sealed class TouchGestManager : Component
{
    private TouchGestTarget _target;

    public void SetTouchGestTarget(TouchGestTarget target)
    {
        FWDebug.Log($"gest touch target>{target}");
        _target = target;
    }

    public TouchGestTarget GetTouchGestTarget() => _target;
}
