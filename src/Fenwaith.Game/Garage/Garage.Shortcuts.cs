global using HangarView = Fenwaith.Game.PathEnum;

namespace Fenwaith.Game;

// Older names of members in this folder, and components that only give access to others. New code uses the members behind them.

public sealed class CameraMovementController : VehicleRow
{
    public IReadOnlyList<VehiclePlace> Points => Places;
    public int TankID => CurrentVehicleId;
    public void Clear() => Hide();
}

public sealed class CameraMovementPoint : VehiclePlace
{
    public int TankID => VehicleId;
    public bool used => true;
    public float Radius => VehicleRadius ?? 0;
}

public sealed class CameraMovementPaths : HangarGarages
{
    public static CameraMovementPaths? Instance => Registry<CameraMovementPaths>.NewestComponent;
    public IReadOnlyList<VehicleRow> Paths => Garages;
    public void GoToActual(int tankId) => ShowVehicle(tankId);
    public int GetActualDroneID() => CurrentGarage.CurrentVehicleId;
    public bool IsPreviousTankPurchased(int tankId) =>
        new GarageShop(UserSettings.Instance, UserManager.Instance.Wallet, this).IsPreviousVehicleOwned(tankId);

    /// <returns>False if the game has no such garage.</returns>
    public bool Activate(GarageEnum type)
    {
        if (FindGarage(type) is not { } garage) return false;
        Show(garage);
        return true;
    }
}

public sealed class PanelSelectorInfouUI : GaragePage
{
    public static PanelSelectorInfouUI? Instance => Registry<PanelSelectorInfouUI>.NewestComponent;
    public Label tankNameLabel => VehicleName;
    public Node vehicleReadyLabel => OwnedBadge;
    public Label State => OwnedBadgeLabel;
    public VehicleStatBars infoBars => Stats;
    public void OnClickSelectTank() => SelectVehicle();
    public void OnClickBuy() => BuyVehicle();
    public void OnClickToTank() => OnVehicleTapped();
}

public sealed class InfoBarsuUI : VehicleStatBars
{
    public void Setup(int tankId) => Show(new VehicleSummary(UserSettings.Instance, tankId).GetStats());
}

public abstract partial class ShowroomPage
{
    public void PlayAplaus() => Congratulate();
    public void OnClickSelectLabel() => SelectItem();
    public void OnClickBuy() => BuyItem();
    public void OnClickToTank() => OnItemTapped();
    public void OnClickScreenShot() => TakeScreenshot();
}

public sealed partial class ShowroomView
{
    public Node purchasedCongarts => Congratulations;
    public Node vehicleAviableLabel => AvailableNotice;
    public Node ScreenSavedObject => ScreenshotNotice;
}

public sealed class TankSelectorController : GarageSelectionPage
{
    public static TankSelectorController? Instance => Registry<TankSelectorController>.NewestComponent;
    public bool CanPlayAudio { get => !IsReturning; set => IsReturning = !value; }
    public void OnDownButton(GarageEnum garage) => PrepareGarage(garage);

    public void OnClickGood() => OpenGarage(GarageEnum.Good);
    public void OnCLickNeutral() => OpenGarage(GarageEnum.Neutral);
    public void OnCLickBad() => OpenGarage(GarageEnum.Bad);
    public void OnCLickRaider() => OpenGarage(GarageEnum.Raider);
    public void OnCLickMerc() => OpenGarage(GarageEnum.Merc);

    public void OnClickDeutchWW2Garage() => OpenGarage(GarageEnum.DeutchWW2);
    public void OnClickCCCPWW2Garage() => OpenGarage(GarageEnum.RussiaWW2);
    public void OnClickUsWW2Garage() => OpenGarage(GarageEnum.UsWW2);
    public void OnClickBritainWW2Garage() => OpenGarage(GarageEnum.BritainWW2);

    public void OnClickDeutchWW2EXPGarage() => OpenGarage(GarageEnum.DeutchWW2EXP);
    public void OnClickCCCPWW2EXPGarage() => OpenGarage(GarageEnum.RussiaWW2EXP);
    public void OnClickUsWW2EXPGarage() => OpenGarage(GarageEnum.UsWW2EXP);
    public void OnClickBritainEXPWW2Garage() => OpenGarage(GarageEnum.BritainWW2EXP);

    public void OnClickDeutchWW2TDGarage() => OpenGarage(GarageEnum.DeutchWW2TD);
    public void OnClickCCCPWW2TDGarage() => OpenGarage(GarageEnum.RussiaWW2TD);
    public void OnClickUsWW2TDGarage() => OpenGarage(GarageEnum.UsWW2TD);

    public void OnClickNatoCWGarage() => OpenGarage(GarageEnum.NatoModern);
    public void OnClickRussiaCWGarage() => OpenGarage(GarageEnum.RussiaModern);
    public void OnClickDeutchCWGarage() => OpenGarage(GarageEnum.DeutchModern);
    public void OnClickAceGarage() => OpenGarage(GarageEnum.ACETanks);

    public void OnClickEliteDrones() => OpenGarage(GarageEnum.Elite);
    public void OnClick001Drones() => OpenGarage(GarageEnum.d01);
    public void OnClick002Drones() => OpenGarage(GarageEnum.d02);
    public void OnClick003Drones() => OpenGarage(GarageEnum.d03);
}

public sealed class GarageManager : HangarDisplay
{
    public static GarageManager? Instance => Registry<GarageManager>.NewestComponent;
    public HangarViews pathsManager => Views;
    public ShowroomCamera showRoomRotator => ShowroomCamera;
    public PathEnum GetActivePath() => Views.ActiveView;
    public void SelectTankInMainMenu() => Show(PathEnum.MainMenu);
    public void SelectTankInShowRoom(int tankId) => ShowVehicleInShowroom(tankId);
    public void StartTestFire() => ShownWeapon?.StartFire();
    public void StopTestFire() => ShownWeapon?.StopFire();

    public required IReadOnlyList<Garage> garages { get; init; }
    public Garage selectedGarage => garages.First(static garage => garage.VehicleRow == CameraMovementPaths.Instance!.CurrentGarage);

    public void SetGarage(GarageEnum garage) => CameraMovementPaths.Instance?.Activate(garage);

    public void SetGarage(GarageEnum garage, int tankId)
    {
        if (CameraMovementPaths.Instance?.Activate(garage) == true) selectedGarage.Setup(tankId);
    }

    public void SetGarageByTankId(int tankId) => CameraMovementPaths.Instance?.ShowVehicle(tankId);
    public void SetGarageBySelectedTank() => SetGarageByTankId(Profile.SelectedTankId);
    public void SetGarageById() => PanelSelectorInfouUI.Instance?.ShowInGarage(Profile.SelectedTankId);
    public void SetupGarage() => PanelSelectorInfouUI.Instance?.Open();
    public void NextTank() => PanelSelectorInfouUI.Instance?.SwitchVehicle(1);
    public void PreviousTank() => PanelSelectorInfouUI.Instance?.SwitchVehicle(-1);
    public int GetSelectedTankId() => selectedGarage.GetTankId();
    public int GetSelectedTankIndex() => selectedGarage.GetSelectedTankIndex();
    public int GetPreviousTankId() => selectedGarage.GetPreviousTankId();
    public bool IsFirstTankInSelectedGarage() => GetSelectedTankIndex() == 0;
    public bool IsLastTankInSelectedGarage() => GetSelectedTankIndex() == selectedGarage.tankInGarage.Count - 1;
}

public sealed class PathsManager : HangarViews
{
    public PathEnum GetActivePath() => ActiveView;

    /// <summary>The camera paths of a garage. They are only needed if its vehicles aren't in a straight line.</summary>
    public GaragePaths? tankSelectorPaths { get; set; }
    public string CurrentSelectorName { get; private set; } = "";

    /// <summary>Loads the camera paths with this name. If other camera paths are already loaded, they are kept.</summary>
    public void SetCurrentSelectorName(string name)
    {
        CurrentSelectorName = name.Trim();
        if (tankSelectorPaths != null || CurrentSelectorName == "") return;
        var pathsNode = Library.Find<Template>("Path/" + CurrentSelectorName)?.Instantiate(Views[PathEnum.TankSelectorInfo]);
        tankSelectorPaths = pathsNode?.Get<GaragePaths>();
    }

    public void SetPaths(int pathIndex) => tankSelectorPaths?.Setup(pathIndex);
}

public sealed class CameraRouteRotator : ShowroomCamera
{
    /// <summary>Whether each drag rotates the camera by fixed angles, so that screenshots of tests can be compared.</summary>
    public bool IsTest { get; set; }

    // The fixed angles, in radians
    public float testDeltaHorizontal { get; set; }
    public float testDeltaVertical { get; set; }
    private Vector2 TestMovement => new(testDeltaHorizontal / HorizontalDragAngle, -testDeltaVertical / VerticalDragAngle);

    public override void Drag(Vector2 movement) => base.Drag(IsTest ? TestMovement : movement);
}

public sealed class CameraPointController : CarouselSelection
{
    public static CameraPointController? Instance => Registry<CameraPointController>.NewestComponent;
    public int ActualWeaponID => CannonId;
    public Node Ring => Carousel.Ring;
    public float Radius => Carousel.Radius;

    // The best values that the parts on the carousel can reach. 0 if it shows another kind of part.
    public int GetMaxEngineSpeed() => GetMaxValue<EngineUpgrade>(static part => part.MaxSpeed);
    public int GetMaxEngineFlammability() => GetMaxValue<EngineUpgrade>(static part => part.MaxFlammability);
    public int GetMaxEngineCannonTurretRotation() => GetMaxValue<EngineUpgrade>(static part => part.MaxCannonTurretRotation);
    public int GetMaxArmorDurability() => GetMaxValue<ArmorUpgrade>(static part => part.MaxDurability);
    public int GetMaxArmorRichochet() => GetMaxValue<ArmorUpgrade>(static part => part.MaxRicochet);
    public int GetMaxArmorHitAbsorption() => GetMaxValue<ArmorUpgrade>(static part => part.MaxHitAbsorption);
    public int GetMaxRangeRange() => GetMaxValue<RangeUpgrade>(static part => part.MaxRange);
    public int GetMaxRangeZoom() => GetMaxValue<RangeUpgrade>(static part => part.MaxZoom);

    private int GetMaxValue<T>(Func<T, int> getValue) where T : Component
    {
        var parts = new List<T>();
        Ring.GetBelow(parts);
        return parts.Select(getValue).DefaultIfEmpty().Max();
    }
}

/// <summary>Gives access to the vehicles of a garage by id or by index.</summary>
public sealed class Garage : Component
{
    public required VehicleRow VehicleRow { get; init; }
    public required IReadOnlyList<TankId> tankInGarage { get; init; }

    public GarageEnum garageId => VehicleRow.GarageType;
    public void Setup(int tankId) => VehicleRow.MoveToVehicle(Math.Max(GetTankIndexById(tankId), 0), isSmooth: false);
    public void Setup() => Setup(UserSettings.Instance.SelectedTankId);
    public void NextTank() => VehicleRow.MoveToVehicle(VehicleRow.Index + 1, isSmooth: true);
    public void PreviousTank() => VehicleRow.MoveToVehicle(VehicleRow.Index - 1, isSmooth: true);

    public void ActivateAllTank()
    {
        foreach (var slot in tankInGarage) slot.CreateTank();
    }

    public void DeActivateAllTank()
    {
        foreach (var slot in tankInGarage) slot.DestroyTank();
    }

    /// <returns>The index of the vehicle, or -1 if it isn't in this garage.</returns>
    public int GetTankIndexById(int tankId)
    {
        for (var i = 0; i < tankInGarage.Count; i++)
            if (tankInGarage[i].tankId == tankId) return i;
        return -1;
    }

    public int GetSelectedTankIndex() => VehicleRow.Index;
    public int GetTankId() => VehicleRow.CurrentVehicleId;
    public bool IsTankPurchased() => UserSettings.Instance.OwnedVehicles.Contains(GetTankId());
    public int GetPreviousTankId() => VehicleRow.Index == 0 ? 0 : GetTankIdByIndex(VehicleRow.Index - 1);
    public int GetTankIdByIndex(int index) => tankInGarage[index].tankId;
    public string GetTankTemplateNameByIndex(int index) => Tanks.Get(GetTankIdByIndex(index)).TemplateName;
    public string GetTankTemplateName() => GetTankTemplateNameByIndex(VehicleRow.Index);
    public Vector3 GetPosition() => VehicleRow.Node.Position;
    public Vector3 TankPosition() => tankInGarage[VehicleRow.Index].Node.Position;
}

/// <summary>A place in a garage that knows the id of its vehicle even if the vehicle isn't loaded.</summary>
public sealed class TankId : Component
{
    public required VehiclePlace Point { get; init; }
    public int tankId => Point.VehicleId;
    public void CreateTank() => Point.TryUpdate();
    public void DestroyTank() => Point.Unload();
}

// Each component stores the lowest and highest values that one kind of part can reach. The scene that shows the part sets them.

public sealed class ArmorUpgrade : Component
{
    public int MinDurability { get; set; } = 10;
    public int MaxDurability { get; set; } = 20;
    public int MinHitAbsorption { get; set; } = 10;
    public int MaxHitAbsorption { get; set; } = 20;
    public int MinRicochet { get; set; } = 10;
    public int MaxRicochet { get; set; } = 20;
}

public sealed class EngineUpgrade : Component
{
    public int MinSpeed { get; set; } = 10;
    public int MaxSpeed { get; set; } = 20;
    public int MinFlammability { get; set; } = 10;
    public int MaxFlammability { get; set; } = 20;
    public int MinCannonTurretRotation { get; set; } = 10;
    public int MaxCannonTurretRotation { get; set; } = 20;
}

public sealed class RangeUpgrade : Component
{
    public int MinRange { get; set; } = 10;
    public int MaxRange { get; set; } = 20;
    public int MinZoom { get; set; } = 10;
    public int MaxZoom { get; set; } = 20;
}

// These components only store data about a scene's cameras and upgrades. No game code reads them.

public sealed class CameraPoint : Component
{
    public bool IsTarget { get; set; }
    public Node? RotationTarget { get; set; }
}

/// <summary>How a camera rotates. Angles are in degrees, and the speed is in degrees per second.</summary>
public sealed record CameraRotationParameters(float Speed, float Acceleration, float MinAngle, float MaxAngle);

public sealed class RobotFOVController : Component
{
    /// <summary>Field of view of the vehicle's camera, in degrees.</summary>
    public float VehicleFOV { get; set; }
}

public sealed class CalcTankUpgrade : Component;

public sealed class UpgradeuUI : UpgradePage
{
    public static UpgradeuUI? Instance => Registry<UpgradeuUI>.NewestComponent;
    public IReadOnlyList<StatRow> Descriptions => Comparison.Rows;
    public void OnClickUpgrade() => StartUpgrade();
    public void OnClickSkip() => FinishForGold();
    public void OnClickEquip() => MountCannon();
    public void OnClickUnequip() => RemoveCannon();
    public void OnClickWeaponShowRoom() => ShowCannonInShowroom();
}

public sealed class VehicleInfoDynauUI : VehicleComparisonPage
{
    public static VehicleInfoDynauUI? Instance => Registry<VehicleInfoDynauUI>.NewestComponent;
}

public sealed class CameraAspect : HangarLens
{
    /// <summary>Applies the current vehicle's field of view immediately instead of gradually.</summary>
    public void Setup3DCamera() => Camera.FieldOfView = TargetFieldOfView;
    public void Zoom(float steps) => ZoomBySteps(steps);
    public void ZoomIn(float magnification) => Magnify(magnification);
}

public sealed class UpgradeUIHub : Turntable;

public sealed class UpgradeDescription : StatRow
{
    public Label BaseValue => CurrentValue;
    public Label PlusValue => NextValue;
    public Label MaxValue => StageEndValue;
    public RoundedPanel ActualProgressBar => CurrentBar;
    public RoundedPanel nextProgressBar => NextBar;
}

public sealed class ShowRoomWeapon : CannonShowroom
{
    public static ShowRoomWeapon? Instance => Registry<ShowRoomWeapon>.NewestComponent;
}

public sealed class TankViewerControlleruUI : VehicleShowroom
{
    public static TankViewerControlleruUI? Instance => Registry<TankViewerControlleruUI>.NewestComponent;
}
