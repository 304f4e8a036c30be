namespace Match3Editor;

/// <summary>
/// The pieces that fall from the spawn points that refer to this group. Level files hold only the pieces of the first group.
/// </summary>
public sealed class SpawnGroup
{
    public int id;
    public int colorIndex = -1;
    public string type = "random";
    public List<SpawnGroupElement> elements = [];
}

public sealed class SpawnGroupElement
{
    public string name = "";
    public int weight = 10;
    public int minumumOnBoard;
    public int maximumOnBoard;
    public int total;
    public int moveInterval;
    public int maxMoves;
}
