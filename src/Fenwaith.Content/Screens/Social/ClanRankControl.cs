namespace Fenwaith.Content;

/// <summary>Shows the rank of the clan member who is selected in a list. The clan's general can change it.</summary>
internal sealed class ClanRankControl : Component
{
    /// <summary>The ranks that the clan's general can give to others, in the order in which they are shown.</summary>
    private static readonly (int Role, Phrase Name)[] _ranks =
        [(ClanRoles.Soldier, UiText.Soldier), (ClanRoles.Recruiter, UiText.Recruiter), (ClanRoles.Commander, UiText.Commander)];

    public required SingleChoice Selection { get; init; }
    public required PlayerClan Clan { get; init; }
    public required UserList List { get; init; }

    public static Node Build(PlayerClan clan, UserList list, ClanMembership membership)
    {
        var node = InputControls.BuildSegmentedControl(0, SetRank, [.. _ranks.Select(static rank => rank.Name)]);
        node.Add(new ClanRankControl { Selection = node.Get<SingleChoice>()!, Clan = clan, List = list });
        return node;

        void SetRank(int index) => membership.SetRole(list.SelectedUser, _ranks[index].Role);
    }

    public override void OnFrame()
    {
        var index = FindRankIndex(List.SelectedUser);
        if (index != Selection.SelectedIndex) Selection.Show(index);
    }

    /// <summary>Returns -1 for nobody and for the general. Called in each frame, so it creates no objects.</summary>
    private int FindRankIndex(string nick)
    {
        for (var i = 0; i < Clan.Members.Count; i++)
        {
            var member = Clan.Members[i];
            if (member.UserNick != nick) continue;
            for (var rank = 0; rank < _ranks.Length; rank++)
                if (_ranks[rank].Role == member.UserFunction) return rank;
        }
        return -1;
    }
}
