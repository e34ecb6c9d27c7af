namespace Fenwaith.Game;

// The gun sights of the player's vehicle, and the reticle that follows its barrel.
public sealed partial class GameGuiManager
{
    private readonly GunSightPair _gunSights = new();

    /// <summary>Shows the direction from which a shot damaged the player's vehicle.</summary>
    public Node? HitIndicator { get; init; }

    /// <summary>Shows the direction from which a shot ricocheted off the player's vehicle.</summary>
    public Node? RicoIndicator { get; init; }

    /// <summary>Darkens the edges of the screen in the sniper view.</summary>
    public Node? sniperBlackBorder { get; init; }

    /// <summary>The button that changes the camera's distance. It's hidden in the sniper view.</summary>
    public Node? cameraButton { get; init; }

    private GunSightIndicator? Reticle => gameHudController.gunSightIndicator;

    /// <summary>
    /// Moves the gun sights and the hit marker up from the centre of the screen, by a fraction of the screen's upper half.
    /// </summary>
    public void RaiseGunSights(float fraction)
    {
        var offset = new Vector2(0, MathF.Round(fraction * Screen.Height / 2));
        gameHudController.centerGunSight?.Area.LayoutOffset = offset;
        gameHudController.SniperGunSightParent?.Area.LayoutOffset = offset;
        gameHudController.HitMarker?.Area.LayoutOffset = offset;
    }

    public void ActivateGunSight() => _gunSights.ShowNormal();
    public void ActivateGunSightIndicator() => Reticle?.Show();

    public void DeactivateGunSights()
    {
        Reticle?.Hide();
        _gunSights.Hide();
    }

    /// <summary>Highlights the centre of the gun sight while an enemy is behind it.</summary>
    public void ActivateGunsightCenter() => _gunSights.Current?.ActivateCenter();

    public void DeactivateGunsightCenter() => _gunSights.RemoveHighlight();

    public void ActivateSniper()
    {
        _gunSights.SwitchToSniper();
        sniperBlackBorder?.IsOn = true;
        cameraButton?.IsOn = false;
        Reticle?.ActivateSniper();
    }

    public void DeactivateSniper()
    {
        sniperBlackBorder?.IsOn = false;
        _gunSights.SwitchToNormal();
        cameraButton?.IsOn = true;
        Reticle?.DeactivateSniper();
    }

    public bool IsActiveSniper() => _gunSights.IsSniperVisible;

    /// <summary>Whether the screen still shows the sniper view. This may be the case even if the vehicle no longer exists.</summary>
    public bool IsActivateSniper() => sniperBlackBorder is { IsOn: true };

    public Vector3 ResolveGunSightScreenPointForRaycast()
    {
        if (_gunSights.Current is { } gunSight) return gunSight.ResolveGunSightScreenPointForRaycast();
        return new(Screen.Width / 2f, Screen.Height / 2f, 0);
    }

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() =>
        Reticle?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ResolveGunSightScreenPointForRaycast();

    public void SetSpeedAspectGunSinghtIndicator(float speedFraction) => Reticle?.SetSpeedAspect(speedFraction);
    public void SetMoveAspectGunSinghtIndicator(float movementFraction) => Reticle?.SetMoveAspect(movementFraction);
    public void SetFireAspect() => Reticle?.SetFireAspect();
    public void SetMaxMoveAspectGunSinghtIndicator() => Reticle?.SetMaxMoveAspect();

    public void SetGunSighIndicatorToPosition(Vector3 position)
    {
        if (Reticle != null) Reticle.Node.Position = position;
    }

    public Vector3 GetGunSighIndicatorPosition() => Reticle?.Node.Position ?? ResolveGunSightScreenPointForRaycast();
}
