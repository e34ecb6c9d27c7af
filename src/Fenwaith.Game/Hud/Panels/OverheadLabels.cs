namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and damage numbers beside it.</summary>
public class OverheadLabels : Component, IBattleListener
{
    private const float TeleportHideSeconds = 1;
    // A setting of the server. 0 hides enemies' labels from experienced players.
    private const string VeteranLabelsKey = "otmtopliga";

    private readonly NameSelection _nameSelection = new();
    private VehicleLabel[] _labels = [];
    private GameManager? _battle;
    private Node? _layer; // the parent of all labels. Null in scenes without a HUD
    private Camera? _camera; // null before the first frame, and in scenes without a camera
    private PlayerCamera? _playerCamera;
    private bool _hidesLabelsFromVeterans; // whether enemies' labels are hidden in this battle of experienced players

    /// <summary>Whether this component shows labels.</summary>
    public bool Use { get; init; } = true;

    /// <summary>Whether the player's own vehicle has a label too, with the damage that it takes.</summary>
    public bool HasOwnLabel { get; init; } = true;

    /// <summary>The view range of the player's vehicle, in metres. Vehicles farther away have no label.</summary>
    public float MaxDistance { get; set; } = 300;

    public required VehicleLabelTemplates Templates { get; init; }

    /// <summary>The areas of the screen that labels, damage numbers and markers cover.</summary>
    internal ScreenAreas TakenAreas { get; } = new();

    private EnemyLabelRule EnemyLabelRule => new(TeamPlay.IsBrigadeWar, _hidesLabelsFromVeterans);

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
        _hidesLabelsFromVeterans = GameNetwork.IsVeteranRoom() && Preferences.GetInteger(VeteranLabelsKey, 1) == 0;
    }

    public override void OnLateFrame()
    {
        if (_camera.OrNull() is not { } camera) return;
        var crosshair = _battle?.View.CrosshairPoint ?? default;
        var target = _playerCamera?.Targets.OutlinedVehicle.OrNull();
        _nameSelection.Update(camera, new(crosshair.X, crosshair.Y), _labels, target, EnemyLabelRule.HidesLabels);

        if (Array.Exists(_labels, static label => label.IsGone)) RecreateLabels();
        var placement = CreatePlacement(camera);
        PlaceLabels(placement);
        PlaceDamageNumbers(placement);
    }

    private LabelPlacement CreatePlacement(Camera camera) => new(camera, _playerCamera, _layer)
    {
        MaxDistance = MaxDistance,
        EnemyLabels = EnemyLabelRule.GetMode(_battle),
        NamedVehicle = _nameSelection.NamedVehicle,
    };

    private void PlaceLabels(in LabelPlacement placement)
    {
        foreach (var label in _labels)
            if (!label.IsGone) label.Place(placement);
    }

    /// <summary>Places damage numbers where there is room. The most important things take their areas first: chat and
    /// names, then damage by the player, markers, and damage by others.</summary>
    private void PlaceDamageNumbers(in LabelPlacement placement)
    {
        TakenAreas.Clear();
        ChatBoardManager.Instance?.Board.TakeArea(TakenAreas);
        foreach (var label in _labels) label.TakeNameArea(TakenAreas);
        foreach (var label in _labels) label.PlaceDamageNumber(isByPlayer: true, placement, TakenAreas);
        TakenAreas.TakeMarkerAreas();
        foreach (var label in _labels) label.PlaceDamageNumber(isByPlayer: false, placement, TakenAreas);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Labels;

    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RecreateLabels();

    public void RecreateLabels()
    {
        foreach (var label in _labels) label.Destroy();
        if (_battle is not { } battle || _layer is not { } layer) return;
        _labels = [.. battle.Vehicles.All.Where(NeedsLabel).Select(vehicle => Templates.Create(vehicle, layer))];
        // Shows the labels at once, because a vehicle whose label isn't visible would lose its name in the next frame.
        if (_camera.OrNull() is { } camera) PlaceLabels(CreatePlacement(camera));
    }

    private bool NeedsLabel(VehicleController vehicle) =>
        !vehicle.IsGone && vehicle.CameraTarget != null && (HasOwnLabel || !vehicle.IsMine);

    /// <summary>Shows damage, except by shots and fire on the player's vehicle, which has other indicators.</summary>
    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        var hasOwnIndicator = damage is { Kind: DamageKind.Shot or DamageKind.Fire, Vehicle.IsMine: true };
        if (damage.LostHP == 0 || hasOwnIndicator) return;
        var isByPlayer = damage.Shooter is { IsMine: true };
        if (isByPlayer && damage.Vehicle.Health.Current <= 0) _nameSelection.DelayNextName();
        FindLabel(damage.Vehicle)?.ShowHit(damage.LostHP, isByPlayer);
    }

    /// <summary>Hides a vehicle's label after it has teleported, so that the label doesn't reveal where it went.</summary>
    public void HideBriefly(VehicleController vehicle) => FindLabel(vehicle)?.HideTemporarily(TeleportHideSeconds);

    private VehicleLabel? FindLabel(VehicleController vehicle)
    {
        foreach (var label in _labels)
            if (label.Vehicle == vehicle) return label;
        return null;
    }
}
