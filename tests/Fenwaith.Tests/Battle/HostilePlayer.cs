using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client without a game that enters somebody's battle and does its worst there, as much of it as the server lets through.</summary>
internal sealed class HostilePlayer
{
    /// <summary>Each does one thing once; the next number is another one.</summary>
    public static readonly IReadOnlyDictionary<string, Action<HostilePlayer, int>> Attacks = new Dictionary<string, Action<HostilePlayer, int>>
    {
        ["questions"] = static (own, number) => own.Victims[number % own.Victims.Length].RequestOwnership(),
        ["shots"] = static (own, _) => own._tank.Call("RPC_ShellIsFiredFromGunBarrel", own._tank.Id, own.Place, 0, true),
        ["rockets"] = static (own, _) => own._tank.Call("RPC_RocketShellIsFiredFromGunBarrel", own._tank.Id, own.Place, 0, 0, true),
        ["teleports"] = static (own, _) => own._tank.Call("RPC_Teleport", own._tank.Id, own.Place, own.Place),
        ["hits"] = static (own, number) => own._tank.Call("RPC_EnemyIsHit", own._tank.Id, own.Victims[number % own.Victims.Length].Id, 0),
        ["nonsense"] = static (own, number) => own._tank.Call($"nothing\n{number}", number),
        ["fires"] = static (own, number) => own._client.Write($"{number / 2 % 12 + 1}*burn_info_k", number % 2 == 0 ? "True" : "False"),
        ["harm"] = static (own, _) => own._client.Write(new() { [$"{OwnId}*mh"] = 1, [$"{OwnId}*minh"] = 1, [$"{OwnId}*burnh"] = 1 }),
        ["jumps"] = static (own, number) => own.Jump(number),
        ["names"] = static (own, number) => own._client.PlayerName = $"00000_{number}.%$%.Eve.%$%.x",
    };

    /// <summary>In the battle, which has twelve players.</summary>
    private const int OwnId = 13;

    private readonly RoomClient _client;
    private readonly NetView _tank;
    private readonly TankMessage _state = new();
    private ILink? _link;

    public HostilePlayer(RoomBattle world)
    {
        _client = world.Enter("Eve", link => _link = link);
        world.Until(() => _client.Objects.Count == 12, atMost: 5);
        _tank = Bring(OwnId, "Eve");
        world.Advance(1);
    }

    /// <summary>The server has not turned it out.</summary>
    public bool IsIn => _client.Room != null;

    private NetView[] Victims => [.. _client.Objects.Where(static made => !made.IsOwnedHere)];
    private Vector3 Place => Victims[0].Position;

    /// <summary>From one end of the world to the other.</summary>
    private void Jump(int number)
    {
        _state.Position = Place + new Vector3(number % 2 * 1e6f, 1, number % 3 * 300);
        var message = new WireWriter();
        message.Record(RecordKind.State);
        message.Int(_tank.Id);
        message.Int(1_000_000 + number);
        message.Bytes(_state.Serialize(new(), new byte[TankMessage.MostBytes], isWhole: true));
        _link!.Send(0, message.Written, reliable: false);
    }

    /// <summary>Brings a vehicle of that number and name, whoever has them already.</summary>
    public NetView Bring(int playerId, string name)
    {
        var model = Victims[0];
        var record = TankNetDto.Deserialize(model.Data[0].Bytes);
        (record.PlayerId, record.NickName) = (playerId, name);
        return _client.Instantiate(model.Path, model.Position + new Vector3(0, 30, 0), Quaternion.Identity, record.Serialize())!;
    }
}
