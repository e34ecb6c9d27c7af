namespace Fenwaith.Game;

/// <summary>The label over one vehicle, and the numbers beside it for damage by the player and by others.</summary>
internal class VehicleLabel
{
    private readonly Node _labelPoint;
    private readonly OverheadLabel _label;
    private readonly DamageNumber _damageByPlayer, _otherDamage;
    private LabelContent _shownContent; // a new label only shows its triangle
    private double _hideEndTime;

    public VehicleLabel(VehicleController vehicle, OverheadLabel label, DamageNumber damageByPlayer, DamageNumber otherDamage)
    {
        Vehicle = vehicle;
        _labelPoint = vehicle.CameraTarget!; // vehicles without it have no label
        _label = label;
        _damageByPlayer = damageByPlayer;
        _otherDamage = otherDamage;
        _label.Triangle.Color = _label.Text.Color = GameConfig.GetColor(vehicle);
        _label.Node.IsOn = false;
    }

    public VehicleController Vehicle { get; }
    public bool IsGone => Vehicle.IsGone || _labelPoint.IsGone || _label.IsGone;
    public bool IsShown => !IsGone && _label.Node.IsOn;

    /// <summary>Horizontal position of the label, in pixels from the left edge of the screen.</summary>
    public float X => _label.Node.Position.X;

    private bool IsHiddenTemporarily => Clock.Now < _hideEndTime;

    /// <summary>Shows the label over the vehicle, if it should have one at the moment.</summary>
    public void Place(in LabelPlacement placement)
    {
        var screenPosition = IsHiddenTemporarily ? null : placement.FindLabelPosition(Vehicle, _labelPoint);
        _label.Node.IsOn = screenPosition != null;
        if (screenPosition is not { } position) return;

        _label.Node.Position = new(MathF.Round(position.X), MathF.Round(position.Y + LabelPlacement.LabelOffset), 0);
        int? hitPoints = placement.NamedVehicle == Vehicle ? Vehicle.Health.Current : null;
        Show(new(hitPoints, HasBar: placement.IsAimedAt(Vehicle)));
    }

    /// <summary>What a label shows besides its triangle.</summary>
    /// <param name="HitPoints">The hit points beside the player's name. Null if the label shows neither.</param>
    /// <param name="HasBar">Whether the label leaves room for the health bar.</param>
    private readonly record struct LabelContent(int? HitPoints, bool HasBar);

    /// <summary>Formats the text only if it has changed, because that allocates memory.</summary>
    private void Show(LabelContent content)
    {
        if (content == _shownContent) return;
        _shownContent = content;
        _label.Show(content.HitPoints is { } hitPoints ? FormatName(hitPoints) : "", content.HasBar);
        if (content.HitPoints != null) _label.Node.MoveToFront();
    }

    private string FormatName(int hitPoints)
    {
        var name = PlayerName.EscapeMarkup(Vehicle.NickName);
        return string.Create(CultureInfo.InvariantCulture, $"{name} ({hitPoints}/{Vehicle.Health.Maximum})");
    }

    public void ShowHit(int lostHitPoints, bool isByPlayer)
    {
        if (!IsHiddenTemporarily) GetDamageNumber(isByPlayer).Add(lostHitPoints);
    }

    public void PlaceDamageNumber(bool isByPlayer, in LabelPlacement placement, ScreenAreas takenAreas)
    {
        var damageNumber = GetDamageNumber(isByPlayer);
        var isVisible = damageNumber.IsAnimating && !IsHiddenTemporarily;
        if (isVisible && placement.FindScreenPosition(Vehicle, _labelPoint.Position) is { } screenPosition)
            damageNumber.Place(screenPosition, _label, takenAreas);
        else damageNumber.Node.IsOn = false;
    }

    private DamageNumber GetDamageNumber(bool isByPlayer) => isByPlayer ? _damageByPlayer : _otherDamage;

    /// <summary>Takes the area of the vehicle's name, so that nothing covers it.</summary>
    public void TakeNameArea(ScreenAreas takenAreas)
    {
        var namePlate = _label.NamePlate;
        if (_label.Node.IsOn && namePlate.IsOn) takenAreas.Take(namePlate.Position, namePlate.Area.Size);
    }

    public void HideTemporarily(float seconds) => _hideEndTime = Clock.Now + seconds;

    public void Destroy()
    {
        _label.Node.Destroy();
        _damageByPlayer.Node.Destroy();
        _otherDamage.Node.Destroy();
    }
}
