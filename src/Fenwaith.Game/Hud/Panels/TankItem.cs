namespace Fenwaith.Game;

/// <summary>The label of one vehicle and its two damage numbers: one for the player's hits, and one for all other damage.</summary>
internal sealed class TankItem
{
    private readonly Node _labelPoint;
    private readonly OverheadLabel _label;
    private int _shownHitPoints;
    private double _hideEndTime;
    private bool _hasText, _hasBar;

    /// <param name="layer">The parent node of the label and the numbers.</param>
    public TankItem(VehicleController vehicle, OtmManager templates, Node layer)
    {
        Vehicle = vehicle;
        _labelPoint = vehicle.CameraTarget!;
        _label = (vehicle.IsEnemy ? templates.EnemyLabelTemplate : templates.FriendLabelTemplate).Instantiate(layer).Get<OverheadLabel>()!;
        _label.Triangle.Color = _label.Text.Color = GameConfig.GetColor(vehicle);
        _label.Node.IsOn = false;
        DamageByPlayer = templates.DamageByPlayerTemplate.Instantiate(layer).Get<HitOTM>()!;
        OtherDamage = templates.OtherDamageTemplate.Instantiate(layer).Get<HitOTM>()!;
    }

    public VehicleController Vehicle { get; }
    public HitOTM DamageByPlayer { get; }
    public HitOTM OtherDamage { get; }
    public bool IsVisible => !IsGone && _label.Node.IsOn;

    /// <summary>Horizontal position of the label, in pixels from the left edge of the screen.</summary>
    public float X => _label.Node.Position.X;

    public bool IsGone => Vehicle.IsGone || _labelPoint.IsGone || _label.IsGone;
    private bool IsHiddenTemporarily => Clock.Now < _hideEndTime;

    public void Destroy()
    {
        _label.Node.Destroy();
        DamageByPlayer.Node.Destroy();
        OtherDamage.Node.Destroy();
    }

    public void HideTemporarily(float seconds) => _hideEndTime = Clock.Now + seconds;

    public void Place(in LabelPlacement placement)
    {
        var screenPosition = IsHiddenTemporarily ? null : placement.FindLabelPosition(Vehicle, _labelPoint);
        _label.Node.IsOn = screenPosition != null;
        if (screenPosition is not { } position) return;
        _label.Node.Position = new(MathF.Round(position.X), MathF.Round(position.Y + LabelPlacement.LabelOffset), 0);
        UpdateText(hasText: placement.NamedVehicle == Vehicle, hasBar: placement.IsAimedAt(Vehicle));
    }

    /// <summary>Updates the label's text if something has changed.</summary>
    /// <param name="hasText">Whether to show the player's name and hit points.</param>
    /// <param name="hasBar">Whether to leave room for the health bar.</param>
    private void UpdateText(bool hasText, bool hasBar)
    {
        var isHealthShown = !hasText || _shownHitPoints == Vehicle.CurrentHP;
        if (hasText == _hasText && hasBar == _hasBar && isHealthShown) return;
        _hasText = hasText;
        _hasBar = hasBar;
        _shownHitPoints = Vehicle.CurrentHP;
        _label.Show(hasText ? GetText() : "", hasBar);
        if (hasText) _label.Node.SetSiblingIndex(-1); // draws the label in front of the others
    }

    private string GetText()
    {
        var name = PlayerName.EscapeMarkup(Vehicle.NickName);
        return string.Create(CultureInfo.InvariantCulture, $"{name} ({Vehicle.CurrentHP}/{Vehicle.MaxHP})");
    }

    public void ShowHit(int hitPoints, bool isByPlayer)
    {
        if (!IsHiddenTemporarily) (isByPlayer ? DamageByPlayer : OtherDamage).Add(hitPoints);
    }

    /// <summary>Places one of the damage numbers beside the label if there is room for it.</summary>
    public void PlaceDamageNumber(HitOTM damageNumber, in LabelPlacement placement, ScreenAreas takenAreas)
    {
        var isVisible = damageNumber.IsAnimating && !IsHiddenTemporarily;
        if (isVisible && placement.FindScreenPosition(Vehicle, _labelPoint.Position) is { } screenPosition)
            damageNumber.Place(screenPosition, _label, takenAreas);
        else damageNumber.Node.IsOn = false;
    }

    /// <summary>Takes the area of the vehicle's name, so that nothing covers it.</summary>
    public void TakeNameArea(ScreenAreas areas)
    {
        if (_label.Node.IsOn && _label.NamePlate.IsOn) areas.Take(_label.NamePlate.Position, _label.NamePlate.Area.Size);
    }
}
