using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>All that a surface needs to draw a dealer at one moment.</summary>
/// <param name="Model">Who is drawn.</param>
/// <param name="Bones">Where his bones are.</param>
/// <param name="View">From where he is seen.</param>
sealed record DealerPicture(DealerModel Model, Matrix4x4[] Bones, DealerView View)
{
    public DealerQuality Quality { get; init; } = DealerQuality.Of(FPSOptimizationManager.FullQuality);

    /// <summary>In metres; at the table this is half a pixel.</summary>
    const float LeastMove = 0.0025f;

    /// <summary>Points around a bone: if they stay, all that it carries seems to stay.</summary>
    static readonly Vector3[] _around = [Vector3.Zero, new(0, 0.1f, 0), new(0, 0, 0.1f)];

    /// <summary>Whether nobody would see a difference.</summary>
    public bool LooksLike(DealerPicture other)
    {
        if (Model != other.Model || View != other.View || Quality != other.Quality) return false;
        for (var i = 0; i < Bones.Length; i++)
        {
            foreach (var way in _around)
            {
                var point = way - Model.Bones[i].ToBone.Translation;
                var (here, there) = (Vector3.Transform(point, Bones[i]), Vector3.Transform(point, other.Bones[i]));
                if (Vector3.Distance(here, there) > LeastMove) return false;
            }
        }
        return true;
    }
}
