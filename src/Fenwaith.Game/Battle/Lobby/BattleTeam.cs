namespace Fenwaith.Game;

/// <summary>A team that is being put together, with a fixed number of slots.</summary>
internal sealed class BattleTeam(int slotCount)
{
    public List<TeamMember> Members { get; } = [];
    public int FreeSlotCount => slotCount - Members.Count;
    public int Strength => Members.Sum(static member => member.Strength);
    public int HumanCount => Members.Sum(static member => member.HumanCount);

    public void Add(string record, bool canSwitchTeams, bool isHuman) =>
        Members.Add(new(record, ParticipantRecord.Parse(record).Strength, canSwitchTeams, HumanCount: isHuman ? 1 : 0));

    public void Replace(TeamMember oldMember, TeamMember newMember) => Members[Members.IndexOf(oldMember)] = newMember;
}

/// <summary>A participant on a team that is being put together.</summary>
/// <param name="HumanCount">1 for a human player, 0 for a bot.</param>
internal readonly record struct TeamMember(string Record, int Strength, bool CanSwitchTeams, int HumanCount);
