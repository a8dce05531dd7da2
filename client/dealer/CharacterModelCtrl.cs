namespace Quillmoor.Dealer;

/// <summary>
/// Gives somebody who is seen from near a face of his own: now and then another expression, and a while of calm between them.
/// </summary>
/// <param name="animationTriggerList">The expressions.</param>
/// <param name="randomAnimationList">What sometimes comes with one.</param>
/// <param name="random">Draws them.</param>
sealed class CharacterModelCtrl(IReadOnlyList<string> animationTriggerList, IReadOnlyList<string> randomAnimationList, Random random)
{
    /// <summary>How long an expression lasts, and the calm after it.</summary>
    public const double Seconds = 3.5;

    int _lastAnimationTriggered;

    /// <summary>The movements of the next expression. Where there are several, none comes twice in a row.</summary>
    public IEnumerable<string> Next()
    {
        if (animationTriggerList.Count == 0) yield break;
        var index = _Draw(animationTriggerList);
        if (index == _lastAnimationTriggered) index = (index + 1) % animationTriggerList.Count;
        _lastAnimationTriggered = index;
        yield return animationTriggerList[index];
        if (randomAnimationList.Count > 0 && random.Next(2) == 0) yield return randomAnimationList[_Draw(randomAnimationList)];
    }

    int _Draw(IReadOnlyList<string> movements) => random.Next(Math.Max(1, movements.Count - 1));
}
