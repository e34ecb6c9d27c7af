namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and damage numbers beside it.</summary>
public sealed class OtmManager : Component, IBattleListener
{
    private const float DefaultMaxDistance = 300, TeleportHideSeconds = 1;
    private const string TopLeagueLabelsKey = "otmtopliga";

    private readonly NameSelection _nameSelection = new();
    private TankItem[] _labels = [];
    private float _maxDistance = DefaultMaxDistance;

    /// <summary>Null before the first frame, and in scenes without a camera.</summary>
    private LabelPlacement? _placement;

    public bool Use { get; init; } = true;

    /// <summary>Whether the player's own vehicle has a label too. The damage that the vehicle takes is shown beside it.</summary>
    public bool MagmaUsed { get; init; } = true;

    /// <summary>Template for an enemy's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmEnemyTemplate { get; init; }
    /// <summary>Template for a teammate's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmFriendTemplate { get; init; }
    /// <summary>Template for the damage caused by the player, with a <see cref="HitOTM"/>.</summary>
    public required Template otmOwnHitTemplate { get; init; }
    /// <summary>Template for all other damage, with a <see cref="HitOTM"/>.</summary>
    public required Template otmHitTemplate { get; init; }

    /// <summary>The areas of the screen that labels, damage numbers and markers cover.</summary>
    internal ScreenAreas TakenAreas { get; } = new();

    private static Node? Layer => GameGuiManager.Instance?.OtmLayer;

    public override void OnStarted()
    {
        if (!Use || Scenes.MainCamera is not { } camera) return;
        var hidesEnemies = GameNetwork.IsVeteranRoom() && Preferences.GetInteger(TopLeagueLabelsKey, 1) == 0;
        _placement = new(camera, Layer, hidesEnemies) { MaxDistance = _maxDistance };
    }

    public void SetsqrCameraDistanceToCull(float distance)
    {
        _maxDistance = distance;
        _placement?.MaxDistance = distance;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Labels;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    /// <summary>
    /// Shows the damage as a number, except for shots and fire on the player's vehicle. Shots have their own indicators, and fire causes
    /// damage so often that its numbers would cover the screen.
    /// </summary>
    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage is { LostHP: 0 } or { Kind: DamageKind.Shot or DamageKind.Fire, Vehicle.isMine: true }) return;
        var isByPlayer = damage.Shooter is { isMine: true };
        if (isByPlayer && damage.Vehicle.CurrentHP <= 0) _nameSelection.DelayNextName();
        FindLabel(damage.Vehicle)?.ShowHit(damage.LostHP, isByPlayer);
    }

    /// <summary>Hides a vehicle's label for a moment after it has teleported, so that the label doesn't reveal where it went.</summary>
    public void HideOTM(VehicleController vehicle) => FindLabel(vehicle)?.HideTemporarily(TeleportHideSeconds);

    public void RefreshTankList()
    {
        foreach (var label in _labels) label.Destroy();
        if (GameManager.Instance is not { } battle || Layer is not { } layer) return;
        _labels = [.. battle.Vehicles.All.Where(NeedsLabel).Select(vehicle => new TankItem(vehicle, templates: this, layer))];
        PlaceLabels(); // vehicles can only show their name once they have a label
    }

    private bool NeedsLabel(VehicleController vehicle) => !vehicle.IsGone && vehicle.CameraTarget != null && (MagmaUsed || !vehicle.isMine);

    private TankItem? FindLabel(VehicleController vehicle)
    {
        foreach (var label in _labels)
            if (label.tankController == vehicle) return label;
        return null;
    }

    public override void OnLateFrame()
    {
        if (_placement is not { Camera.IsGone: false } placement) return;
        _nameSelection.Update(placement.Camera, GetCrosshair(), _labels, placement.Target, placement.HidesEnemies);
        placement.NamedVehicle = _nameSelection.Vehicle;
        PlaceLabels();
        if (Array.Exists(_labels, static label => label.IsGone)) RefreshTankList();
        PlaceDamageNumbers(placement);
    }

    private static Vector2 GetCrosshair()
    {
        var crosshair = GameManager.Instance?.View.CrosshairPoint ?? default;
        return new(crosshair.X, crosshair.Y);
    }

    private void PlaceLabels()
    {
        if (_placement == null) return;
        foreach (var label in _labels)
            if (!label.IsGone) label.Place(_placement, hasText: label.tankController == _nameSelection.Vehicle);
    }

    /// <summary>
    /// Takes areas of the screen in order of importance: first for messages and names, then for damage by the player, markers of flags
    /// and bases, and all other damage.
    /// </summary>
    private void PlaceDamageNumbers(LabelPlacement placement)
    {
        TakenAreas.Clear();
        ChatBoardManager.Instance?.Board.TakeArea(TakenAreas);
        foreach (var label in _labels) label.TakeNameArea(TakenAreas);
        foreach (var label in _labels) label.PlaceDamageNumber(placement, TakenAreas, isByPlayer: true);
        TakenAreas.TakeMarkerAreas();
        foreach (var label in _labels) label.PlaceDamageNumber(placement, TakenAreas, isByPlayer: false);
    }
}
