"""The whole land of big_map.cpp as one drawing: its left edge is tile x = 0, its upper edge tile y = 0."""
from lib import *
from shapely.geometry import box
import random
GAME=1200; N=150; STEP=GAME/N; SIZE=512; M=0xffffffff
def hsh(x,y,seed):
    h=(x*374761393+y*668265263+seed*2246822519)&M; h=((h^h>>13)*1274126177)&M; return ((h^h>>16)&0xffffff)/0xffffff
def noise(x,y,seed):
    l,t=math.floor(x),math.floor(y); f=lambda t:t*t*(3-2*t); u,v=f(x-l),f(y-t)
    return (hsh(l,t,seed)*(1-u)+hsh(l+1,t,seed)*u)*(1-v)+(hsh(l,t+1,seed)*(1-u)+hsh(l+1,t+1,seed)*u)*v
def hills(x,y,size,seed): return noise(x/size,y/size,seed)*.55+noise(x*2.3/size,y*2.3/size,seed+1)*.3+noise(x*5.1/size,y*5.1/size,seed+2)*.15
def at(x,y):
    county=min(1,max(0,1.6-math.hypot(x-630,y-630)/45)); edge=min(x,y,GAME-1-x,GAME-1-y)
    return (hills(x,y,80,1)-.36*math.exp(-edge/40))*(1-county)+.55*county,hills(x,y,28,7)*(1-county/2)+.25*county
def draw(name,at,colours={}):
    grid=[[at((i+.5)*STEP,(j+.5)*STEP) for i in range(N)] for j in range(N)]
    k=SIZE/N
    def area(test,least,soft):
        rows=[]
        for j,row in enumerate(grid):
            i=0
            while i<N:
                if test(*row[i]):
                    e=i
                    while e<N and test(*row[e]): e+=1
                    y=j*k; rows.append(box(i*k,y-.02,e*k,y+k+.02)); i=e
                else: i+=1
        a=unary_union(rows).buffer(soft,4).buffer(-2*soft,4).buffer(soft,4).simplify(1.1); parts=a.geoms if hasattr(a,'geoms') else [a]; d=''
        for q in parts:
            if q.area<least: continue
            for r in [q.exterior]+[i for i in q.interiors if Polygon(i).area>least]:
                c=list(r.coords)[:-1]; m=[((a[0]+b[0])/2,(a[1]+b[1])/2) for a,b in zip(c,c[1:]+c[:1])]  # curves from middle to middle
                d+=dstr([('M',[m[-1]])]+[('Q',[p,q]) for p,q in zip(c,m)],0)+'Z'
        return d
    land=area(lambda h,w:h>=.35,60,1.2)
    o='<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 %d %d"><rect width="%d" height="%d" fill="#4f9fc0"/>'%(SIZE,SIZE,SIZE,SIZE)
    o+='<g stroke-linejoin="round"><path d="%s" fill="none" stroke="#8fd0e6" stroke-width="13" opacity=".55"/><path d="%s" fill="#a3c468" stroke="#3b2a1a" stroke-width="1.8"/>'%(land,land)
    o+='<path d="%s" fill="#d3bf72"/><path d="%s" fill="#6b9c42"/>'%(area(lambda h,w:.36<=h<=.66 and w<.38,70,1.6),area(lambda h,w:.36<=h<=.66 and w>.6,70,1.6))
    o+='<path d="%s" fill="#a99c86"/><path d="%s" fill="#f4f8fa"/></g>'%(area(lambda h,w:h>.66,40,1.2),area(lambda h,w:h>.73,25,1))
    R=random.Random(3); put=[]; peaks=snow=trunks=trees=light=waves=''
    for _ in range(5200):
        i,j=R.randrange(3,N-3),R.randrange(3,N-3); h,w=grid[j][i]; x,y=(i+.5)*k,(j+.5)*k
        if h>.68: s=11
        elif .38<h<.64 and w>.63: s=9
        elif h<.2 and _%9==0: s=26
        else: continue
        if any((x-a)**2+(y-b)**2<(s+r)**2*.36 for a,b,r in put): continue
        put.append((x,y,s))
    for x,y,s in sorted(put,key=lambda q:q[1]):
        x,y=round(x),round(y)
        if s==11: peaks+='M%d %dl7 -12 7 12z'%(x-7,y+5); snow+='M%d %dl3 5h-6z'%(x,y-6)
        elif s==9: trunks+='M%d %dh2v5h-2z'%(x-1,y+2); trees+='M%d %dc-5 0-5-5-1-5 0-5 7-6 8-2 5-1 5 7 0 7z'%(x-3,y+3); light+='M%d %dq-1-3 3-4'%(x-2,y-1)
        else: waves+='M%d %dq4 -4 7 0t7 0'%(x-7,y)
    o+='<path d="%s" fill="none" stroke="#a9dcec" stroke-width="2" stroke-linecap="round"/><g stroke="#3b2a1a" stroke-width="1.1" stroke-linejoin="round"><path d="%s" fill="#8d5c32"/><path d="%s" fill="#5f9440"/><path d="%s" fill="none" stroke="#a3d06b" stroke-linecap="round"/><path d="%s" fill="#8d8167"/><path d="%s" fill="#fff" stroke="none"/></g>'%(waves,trunks,trees,light,peaks,snow)
    o+='<path d="M4 4h504v504H4z" fill="none" stroke="#3b2a1a" stroke-width="8"/><path d="M6 6h500v500H6z" fill="none" stroke="#f2c34f" stroke-width="3"/></svg>\n'
    for a,b in colours.items(): o=o.replace(a,b)
    open(ART+'map/%s.svg'%name,'w').write(o); print(name,len(o))
draw('province_map',at)
# the campaign's second chapter: moors in autumn
draw('province_moor',lambda x,y:(hills(x,y,70,31)-.1*math.exp(-min(x,y,GAME-1-x,GAME-1-y)/40),hills(x,y,28,47)),{
    '#4f9fc0':'#5b8f8c','#8fd0e6':'#9cc4b4','#a9dcec':'#b9d8c8','#a3c468':'#c0a862','#d3bf72':'#a5814f','#6b9c42':'#9a8a3f','#5f9440':'#b8622e','#a3d06b':'#e8a04c','#a99c86':'#8f8590'})
