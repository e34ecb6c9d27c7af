namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class RoomPropsManager
{
    public static void SetGameResultProperties(RoomGameResultEnum result) =>
        RoomResult.Write(GameNetwork.Session, result, GameManager.Instance?.Vehicles.Own);
    public void SetGameResult(RoomGameResultEnum result) => GameManager.Instance?.Result.Accept(result);

    public void SetRoomCustomPropertiesForMyTank(TankNetDto dto) => Get(dto.PlayerId).Initialize(dto.IsPlatinum);
    public void LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int defencePoints, int engineHit) =>
        HitReport.Send(GameNetwork.Client, localVehicle, hitVehicle, GameStats.Instance, defencePoints, isEngineHit: engineHit == 1);
    public void LocalTankInMagma(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazard(DamageKind.Magma, damage);
    public void LocalTankInMine(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazard(DamageKind.Mine, damage);
    public void LocalTankBurning(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazard(DamageKind.Fire, damage);
    public void StopBurning(VehicleController vehicle) => Get(vehicle.PlayerId).StopBurning();
    public void SaveCapturePoints(int playerId, int points) => Get(playerId).SaveCapturePoints(points);
    public int GetHPTankFromRoomProp(int playerId) => Get(playerId).HitPoints ?? -1;
    public int GetDamageTankFromRoomProp(int playerId) => Get(playerId).DamageDone;

    public void GetResultGameFromRoom()
    {
        if (GameNetwork.Client.Room is { } room) RoomStatistics.ReadAll(room, GameStats.Instance);
    }
    public void CheckCapturePoints()
    {
        if (GameNetwork.Client.Room is { } room) RoomStatistics.ReadCapturePoints(room, GameStats.Instance);
    }

    private static VehicleProperties Get(int playerId) => GameNetwork.GetVehicleProperties(playerId);
}
