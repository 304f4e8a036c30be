using System.Collections.Generic;
using Engine;
using GH;

namespace Game;

/// <summary>The tutorials: which there are, and for which level.</summary>
public partial class TM : MonoSingleton<TM>
{
    /// <summary>Played on the board, before the first turn.</summary>
    public List<Desc> inGameTutorials = [];

    /// <summary>Played on the dialog that offers the boosters for a level.</summary>
    public List<Desc> preGameTutorials = [];

    /// <summary>What ends a step.</summary>
    public enum Interaction
    {
        Swap,

        /// <summary>A button of the step itself.</summary>
        Button,
        SelectBoost,
        UseBoost,

        /// <summary>A button of the dialog below the step.</summary>
        UIButton,

        /// <summary>A routine that the step carries.</summary>
        TutorialBehaviour,
    }

    public Desc? GetInGameTutorialDesc(int level) => inGameTutorials.Find(desc => desc.level == level);

    public Desc? GetPreGameTutorialDesc(int level) => preGameTutorials.Find(desc => desc.level == level);

    /// <summary>A booster is taught once.</summary>
    public void RemoveDisplayedTutorials()
    {
        Remove(Boost.availableIGBs, inGameTutorials);
        Remove(Boost.availablePGBs, preGameTutorials);

        static void Remove(IEnumerable<Boost.Type> boosts, List<Desc> tutorials)
        {
            foreach (var boost in boosts)
            {
                var level = Config.Instance.GetBoostUnlockLevel(boost);
                if (Game3Utility.GetIsBoostTutorialDisplayed(boost) && tutorials.Find(desc => desc.level == level) is { } seen)
                    tutorials.Remove(seen);
            }
        }
    }

    public class Step
    {
        public SceneObject? stepTemplate;
        public Interaction interaction;
    }

    public class Desc
    {
        public int level;
        public List<Step> steps = [];
    }
}
