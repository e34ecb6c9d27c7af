namespace Fenwaith.Game;

/// <summary>The parts of the main menu that can be swiped.</summary>
public enum TouchGestTarget
{
    start, none, selectTank, news, vehicleInfo, options, buyCoins, upgrades, booster, purchasedCoin, selectNational, selectorTank,
    showRoom, eraSelector, login, teamPlay, chat, language, system, shopping, uiRightMenu,
}

/// <summary>Stores which part of the menu the player can currently swipe. The pages detect swipes themselves.</summary>
public sealed class TouchGestManager : Component
{
    private TouchGestTarget _target;

    public void SetTouchGestTarget(TouchGestTarget target)
    {
        Log.Info($"gest touch target>{target}");
        _target = target;
    }

    public TouchGestTarget GetTouchGestTarget() => _target;
}

/// <summary>The player's name on the linked social network. The account page reads <see cref="ServiceLink"/> instead.</summary>
public sealed class FBUtils
{
    public string fbname { get; private set; } = "";

    public void GetFbName() =>
        fbname = UserSettings.Instance.ServiceLink is { Service: SocialId.Facebook, Name: { } name } ? name : "";
}

/// <summary>A help page in English and Russian, which shows one language at a time. Only used by the test scene "UnusedWidgets".</summary>
public sealed class TeamHelpPanel : Component
{
    public required Node engHelp { get; init; }
    public required Node rusHelp { get; init; }

    public void OnClickENG() => (engHelp.IsOn, rusHelp.IsOn) = (true, false);
    public void OnClickRUS() => (engHelp.IsOn, rusHelp.IsOn) = (false, true);
}

/// <summary>An image that can be hidden once the player has seen it. Only used by the test scene "UnusedWidgets".</summary>
public sealed class TextureDyna : Component
{
    public required Node texture { get; init; }

    public void StartDeactivateTexture() => texture.IsOn = false;
    public void DeactivateTexture() => Node.IsOn = false;
}

/// <summary>Marks nodes that are only needed while a screen is being designed. They are removed when the game runs.</summary>
public sealed class _DEBUGGERuUI : Component
{
    public override void OnCreated() => Node.Destroy();
}
