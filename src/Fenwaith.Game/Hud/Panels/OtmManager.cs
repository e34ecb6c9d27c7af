namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and damage numbers beside it.</summary>
public sealed partial class OtmManager : Component, IBattleListener
{
    private const float DefaultMaxDistance = 300, TeleportHideSeconds = 1;
    private const string TopLeagueLabelsKey = "otmtopliga";

    private readonly NameSelection _nameSelection = new();
    private TankItem[] _labels = [];
    private float _maxDistance = DefaultMaxDistance;
    private GameManager? _battle;

    /// <summary>The parent of all labels. Null in scenes without a HUD.</summary>
    private Node? _layer;

    /// <summary>Null before the first frame, and in scenes without a camera.</summary>
    private Camera? _camera;
    private PlayerCamera? _playerCamera;

    /// <summary>Whether the server hides enemies' labels from experienced players.</summary>
    private bool _hidesEnemiesFromVeterans;

    public bool Use { get; init; } = true;

    /// <summary>Whether the player's own vehicle has a label too. The damage that the vehicle takes is shown beside it.</summary>
    public bool HasOwnLabel { get; init; } = true;

    /// <summary>Template for an enemy's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template EnemyLabelTemplate { get; init; }
    /// <summary>Template for a teammate's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template FriendLabelTemplate { get; init; }
    /// <summary>Template for the damage caused by the player, with a <see cref="HitOTM"/>.</summary>
    public required Template DamageByPlayerTemplate { get; init; }
    /// <summary>Template for all other damage, with a <see cref="HitOTM"/>.</summary>
    public required Template OtherDamageTemplate { get; init; }

    /// <summary>The areas of the screen that labels, damage numbers and markers cover.</summary>
    internal ScreenAreas TakenAreas { get; } = new();

    /// <summary>Whether enemies only have a label while the player is aiming at them.</summary>
    private bool HidesEnemies => TeamPlay.IsBrigadeWar || _hidesEnemiesFromVeterans;

    private EnemyLabels EnemyLabels
    {
        get
        {
            if (_battle is not { IsGameStarted: true } battle) return EnemyLabels.Never;
            if (!HidesEnemies) return EnemyLabels.Always;
            var canSeeOutlines = TeamPlay.IsBrigadeWar || battle.Vehicles.Own is { IsDestroyed: false };
            return canSeeOutlines ? EnemyLabels.WhileOutlined : EnemyLabels.Never;
        }
    }

    public override void OnCreated()
    {
        _battle = GameManager.Instance;
        _layer = GameGuiManager.Instance?.LabelLayer;
    }

    public override void OnStarted()
    {
        if (!Use) return;
        _camera = Scenes.MainCamera;
        _playerCamera = _camera?.Node.Get<PlayerCamera>();
        _hidesEnemiesFromVeterans = GameNetwork.IsVeteranRoom() && Preferences.GetInteger(TopLeagueLabelsKey, 1) == 0;
    }

    /// <summary>Sets the distance in metres up to which vehicles have a label.</summary>
    public void SetsqrCameraDistanceToCull(float distance) => _maxDistance = distance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Labels;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RecreateLabels();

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
    public void HideBriefly(VehicleController vehicle) => FindLabel(vehicle)?.HideTemporarily(TeleportHideSeconds);

    public void RecreateLabels()
    {
        foreach (var label in _labels) label.Destroy();
        if (_battle is not { } battle || _layer is not { } layer) return;
        _labels = [.. battle.Vehicles.All.Where(NeedsLabel).Select(vehicle => new TankItem(vehicle, templates: this, layer))];
        if (_camera.OrNull() is { } camera) PlaceLabels(CreatePlacement(camera)); // vehicles can only show their name once they have a label
    }

    private bool NeedsLabel(VehicleController vehicle) => !vehicle.IsGone && vehicle.CameraTarget != null && (HasOwnLabel || !vehicle.isMine);

    private TankItem? FindLabel(VehicleController vehicle)
    {
        foreach (var label in _labels)
            if (label.Vehicle == vehicle) return label;
        return null;
    }

    public override void OnLateFrame()
    {
        if (_camera.OrNull() is not { } camera) return;
        var target = _playerCamera?.Targets.OutlinedVehicle.OrNull();
        _nameSelection.Update(camera, GetCrosshair(), _labels, target, hasOnlyFriends: HidesEnemies);
        var placement = CreatePlacement(camera);
        PlaceLabels(placement);
        if (Array.Exists(_labels, static label => label.IsGone)) RecreateLabels();
        PlaceDamageNumbers(placement);
    }

    private Vector2 GetCrosshair()
    {
        var crosshair = _battle?.View.CrosshairPoint ?? default;
        return new(crosshair.X, crosshair.Y);
    }

    private LabelPlacement CreatePlacement(Camera camera) => new(camera, _playerCamera, _layer)
    {
        MaxDistance = _maxDistance,
        EnemyLabels = EnemyLabels,
        NamedVehicle = _nameSelection.Vehicle,
    };

    private void PlaceLabels(in LabelPlacement placement)
    {
        foreach (var label in _labels)
            if (!label.IsGone) label.Place(placement);
    }

    /// <summary>
    /// Takes areas of the screen in order of importance: first for messages and names, then for damage by the player, markers of flags
    /// and bases, and all other damage.
    /// </summary>
    private void PlaceDamageNumbers(in LabelPlacement placement)
    {
        TakenAreas.Clear();
        ChatBoardManager.Instance?.Board.TakeArea(TakenAreas);
        foreach (var label in _labels) label.TakeNameArea(TakenAreas);
        foreach (var label in _labels) label.PlaceDamageNumber(label.DamageByPlayer, placement, TakenAreas);
        TakenAreas.TakeMarkerAreas();
        foreach (var label in _labels) label.PlaceDamageNumber(label.OtherDamage, placement, TakenAreas);
    }
}
